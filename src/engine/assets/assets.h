// Loads assets by key: text and binary files, templates (prefabs), their instances, and scenes. A missing asset is null
// and logs an error.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/loading.h"
#include "engine/assets/template.h"

class TextAsset : public Object {
public:
    std::string name;  // the file name, without folder and extension
    std::string text;  // the raw bytes
};

namespace Assets {

bool Exists(std::string_view key);

// Loads asynchronously. T is TextAsset, Template, or Node (an instance of the template, added to the scene). A
// template's textures and glyphs start loading with it. The asset stays loaded until it is released.
template <class T>
Loading<T> Load(const std::string& key);
template <class T>
Loading<T> LoadAll(std::vector<std::string> keys);
// Loads synchronously. The asset must be released too.
template <class T>
Ref<T> LoadNow(const std::string& key);
// Instantiates a template. The parent owns the instance; it needs no release.
Ref<Node> Make(std::string_view key, Ref<Node> parent);

// Assets are reference-counted: release once per load. An instance is destroyed. Null is ignored.
void Release(Ref<Object> asset);
void ReleaseAll();  // regardless of holders; for use between tests
// Frees cached assets that are no longer held.
void FreeUnused();

}  // namespace Assets

// Loads a scene by name: "Main" is the template "Scene/Main".
class SceneLoading : public Loading<Template> {
public:
    SceneLoading() = default;
    explicit SceneLoading(const std::string& name) : Loading(Assets::Load<Template>("Scene/" + name)) {}
    // Switches to the scene at the end of this frame, or of the frame in which it finishes loading. Further calls do
    // nothing.
    void Activate() const;
};
