#include "engine/assets/assets.h"

#include <algorithm>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <utility>

#include "engine/assets/template_files.h"
#include "engine/base/log.h"
#include "engine/graphics/drawable.h"
#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/world.h"

struct AssetKind {
    void (*prepare)(const std::string& key);      // preloads, on any thread
    Ref<Object> (*find)(const std::string& key);  // logs an error and returns null if it is missing
    void (*unload)(Object& asset);                // called when the last holder releases it
};

namespace {

std::string TemplateKey(std::string_view key) {
    if (key.ends_with(".prefab")) key.remove_suffix(7);
    return std::string(key);
}

// --- Texts and bytes

std::string FileOf(const std::string& key) {
    if (key.ends_with(".bytes")) return "pictures/" + key.substr(0, key.size() - 6) + ".webp";
    return key.find('.') == key.npos ? "pictures/" + key + ".webp" : key;
}

class TextAssets {
public:
    static void Prepare(const std::string& key) {
        std::optional<std::string> text = ReadAsset(FileOf(key));
        const std::lock_guard lock(Get()._guard);
        if (text) Get()._preloaded[key] = std::move(*text);
    }
    static Ref<Object> Find(const std::string& key) {
        auto& known = Get()._known;
        if (const auto found = known.find(key); found != known.end()) return found->second.get();
        std::optional<std::string> text = Get().Take(key);
        if (!text) text = ReadAsset(FileOf(key));
        if (!text) {
            LogError("there is no asset \"{}\"", key);
            return nullptr;
        }
        auto asset = std::make_unique<TextAsset>();
        const size_t start = key.rfind('/') + 1;
        asset->name = key.substr(start, key.rfind('.') - start);
        asset->text = std::move(*text);
        return known.emplace(key, std::move(asset)).first->second.get();
    }
    static void Unload(Object& asset) {
        std::erase_if(Get()._known, [&asset](const auto& entry) { return entry.second.get() == &asset; });
    }
    static void ClearPreloaded() {
        const std::lock_guard lock(Get()._guard);
        Get()._preloaded.clear();
    }

private:
    static TextAssets& Get() {
        static TextAssets& assets = *new TextAssets;
        return assets;
    }
    std::optional<std::string> Take(const std::string& key) {
        const std::lock_guard lock(_guard);
        auto node = _preloaded.extract(key);
        return node ? std::optional(std::move(node.mapped())) : std::nullopt;
    }

    std::map<std::string, std::unique_ptr<TextAsset>> _known;
    std::mutex _guard;
    std::map<std::string, std::string> _preloaded;  // preloaded, not yet taken by the main thread
};

// --- Templates

void ReadTemplate(const std::string& key) {
    ReadTemplateFiles(TemplateKey(key));
}

void PrepareDrawables(const Node& node) {
    if (!node.IsOn()) return;
    for (Component* c = node.FirstComponent(); c; c = c->Next()) {
        if (c->Class().draws) static_cast<Drawable*>(c)->Prepare();
    }
    for (const Node* child = node.FirstChild(); child; child = child->Next()) PrepareDrawables(*child);
}

Ref<Template> FindTemplate(const std::string& key) {
    const Ref<Template> found = Template::Find(key);
    if (found) PrepareDrawables(found->Root());
    return found;
}

// --- Kinds

template <class T>
const AssetKind Kind = {};
template <>
const AssetKind Kind<TextAsset> = {TextAssets::Prepare, TextAssets::Find, TextAssets::Unload};
template <>
const AssetKind Kind<Template> = {ReadTemplate, [](const std::string& key) -> Ref<Object> { return FindTemplate(key); },
                                  [](Object&) {}};  // stays cached, see FreeUnused
template <>
const AssetKind Kind<Node> = {ReadTemplate,
                              [](const std::string& key) -> Ref<Object> {
                                  const Ref<Template> found = FindTemplate(key);
                                  return found ? found->Copy(World::Scene()) : nullptr;
                              },
                              [](Object& node) { static_cast<Node&>(node).Destroy(); }};

}  // namespace

// All load requests that haven't been released.
class AssetLoads {
public:
    static AssetLoad* Begin(const AssetKind& kind, std::vector<std::string> keys) {
        return All().emplace_back(std::make_unique<AssetLoad>(kind, std::move(keys))).get();
    }
    static void Free(AssetLoad& load) {
        const auto found = std::ranges::find(All(), &load, &std::unique_ptr<AssetLoad>::get);
        const std::unique_ptr<AssetLoad> freed = std::move(*found);
        All().erase(found);
        for (const Ref<Object>& result : freed->_results) Unload(freed->_kind, result);
    }
    static void Unload(const AssetKind& kind, Ref<Object> asset) {
        if (asset && !HolderOf(&*asset)) kind.unload(*asset);
    }
    // The most recent request that holds it: earlier callers may have kept only the asset, not their handle.
    static AssetLoad* HolderOf(const Object* asset) {
        const auto holds = [asset](const auto& load) {
            return std::ranges::any_of(load->_results, [asset](const auto& one) { return one.Get() == asset; });
        };
        const auto found = std::find_if(All().rbegin(), All().rend(), holds);
        return found == All().rend() ? nullptr : found->get();
    }
    static void Release(Object& asset) {
        const Ref<AssetLoad> holder = HolderOf(&asset);
        if (!holder) return;
        *std::ranges::find(holder->_results, &asset, &Ref<Object>::Get) = nullptr;
        Unload(holder->_kind, &asset);  // hooks of an instance may release more
        if (holder && IsEmpty(*holder)) Free(*holder);
    }
    static void FreeAll() {
        while (!All().empty()) Free(*All().back());
    }
    static void FreeEmpty() {  // requests whose instances were destroyed
        std::erase_if(All(), [](const auto& load) { return load->_done && IsEmpty(*load); });
    }

private:
    static bool IsEmpty(const AssetLoad& load) { return std::ranges::none_of(load._results, &Ref<Object>::Get); }
    static std::vector<std::unique_ptr<AssetLoad>>& All() {
        static auto& all = *new std::vector<std::unique_ptr<AssetLoad>>;
        return all;
    }
};

void AssetLoad::Finish() {
    const Ref<AssetLoad> self = this;
    for (const std::string& key : _keys) {
        const Ref<Object> found = _kind.find(key);  // hooks of an instance may release this
        if (!self) return;
        _results.push_back(found);
        if (!_results.back() && _failure.empty()) _failure = "there is no \"" + key + "\"";
    }
    _done = true;
    if (_failure.empty()) return;
    for (const Ref<Object>& result : std::exchange(_results, {})) AssetLoads::Unload(_kind, result);
}

void AssetLoad::CallBack() {
    for (const Action& listener : std::exchange(_listeners, {})) Guarded([&] { listener(); });  // may release this
}

void AssetLoad::WhenDone(Action call) {
    _listeners.push_back(std::move(call));
    if (!_done) return;
    PostToMain([load = Ref<AssetLoad>(this)] {
        if (load) load->CallBack();
    });
}

void AssetLoad::Wait() {
    const Ref<AssetLoad> self = this;
    if (!_done) Finish();
    if (self) CallBack();
}

void AssetLoad::Release() {
    AssetLoads::Free(*this);
}

namespace Assets {

bool Exists(std::string_view key) {
    const std::string name(key);
    return HasAsset(FileOf(name)) || ReadTemplateFile(TemplateKey(key))->exists;
}

template <class T>
Loading<T> LoadAll(std::vector<std::string> keys) {
    AssetLoad* load = AssetLoads::Begin(Kind<T>, keys);
    RunInBackground(
        [keys = std::move(keys)] {
            for (const std::string& key : keys) Kind<T>.prepare(key);
        },
        {load, &AssetLoad::Wait});
    return Loading<T>(load);
}

template <class T>
Loading<T> Load(const std::string& key) {
    return LoadAll<T>({key});
}

template <class T>
Ref<T> LoadNow(const std::string& key) {
    const Loading<T> load(AssetLoads::Begin(Kind<T>, {key}));
    load.Wait();
    const Ref<T> found = load.Result();
    if (!found) load.Release();
    return found;
}

template Loading<TextAsset> LoadAll(std::vector<std::string> keys);
template Loading<Template> LoadAll(std::vector<std::string> keys);
template Loading<Node> LoadAll(std::vector<std::string> keys);
template Loading<TextAsset> Load(const std::string& key);
template Loading<Template> Load(const std::string& key);
template Loading<Node> Load(const std::string& key);
template Ref<TextAsset> LoadNow(const std::string& key);
template Ref<Template> LoadNow(const std::string& key);
template Ref<Node> LoadNow(const std::string& key);

Ref<Node> Make(std::string_view key, Ref<Node> parent) {
    const Ref<Template> found = Template::Find(key);
    return found ? found->Copy(parent) : nullptr;
}

void Release(Ref<Object> asset) {
    if (asset) AssetLoads::Release(*asset);
}

void ReleaseAll() {
    AssetLoads::FreeAll();
    TextAssets::ClearPreloaded();
}

void FreeUnused() {
    AssetLoads::FreeEmpty();
    Template::FreeUnused([](const Template& known) { return AssetLoads::HolderOf(&known) != nullptr; });
    TextAssets::ClearPreloaded();
}

}  // namespace Assets

void SceneLoading::Activate() const {
    static Ref<AssetLoad> active;
    if (!_load || _load == active) return;
    if (active) active->Release();
    active = _load;
    const auto activate = [scene = *this] {
        const Ref<Template> found = scene.Result();
        if (!found) return;
        World::SwitchScene(found->Root().Name(), [found](Ref<Node> root) { found->Root().CopyOnto(*root); });
    };
    if (IsDone()) {
        activate();
    } else {
        WhenDone(activate);
    }
}
