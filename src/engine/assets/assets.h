// What comes with the program, by its key: texts and bytes, templates, instances of them, scenes. A missing one is none
// and a line in the log.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/loading.h"
#include "engine/assets/template.h"

class TextAsset : public Object {
public:
    std::string name;  // of its file, without folder and extension
    std::string text;  // its bytes as they stand
};

namespace Assets {

bool Exists(std::string_view key);

// In the background. T is a TextAsset, a Template, or a Node: an instance of the template, in the scene. Pictures and
// letters that a template shows begin to load with it.
template <class T>
Loading<T> Load(const std::string& key);
template <class T>
Loading<T> LoadAll(std::vector<std::string> keys);
// At once. Like the others it is held until somebody releases it.
template <class T>
Ref<T> LoadNow(const std::string& key);
// An instance that belongs to its parent alone.
Ref<Node> Make(std::string_view key, Ref<Node> parent);

// What was loaded twice is released twice. An instance is destroyed. Releasing what has gone does no harm.
void Release(Ref<Object> asset);
void ReleaseAll();  // whoever holds them; between tests
// Frees what nobody holds, but was kept because it may be wanted again.
void FreeUnused();

}  // namespace Assets

// A scene by its name: "Main" is the template "Scene/Main".
class SceneLoading : public Loading<Template> {
public:
    SceneLoading() = default;
    explicit SceneLoading(const std::string& name) : Loading(Assets::Load<Template>("Scene/" + name)) {}
    // It takes the place of the shown scene at the end of this frame, or of the one in which it has been loaded. Asking
    // again changes nothing.
    void Activate() const;
};
