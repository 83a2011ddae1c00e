// Internal state behind world.h. Only for use within engine/scene.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"

// Components to call every frame. They may be added and removed during iteration.
struct CallList {
    std::vector<Component*> members;  // null where one was removed
    void Add(Component* component, int& index) {
        index = int(members.size());
        members.push_back(component);
    }
    void Remove(int& index) {
        members[size_t(index)] = nullptr;
        index = -1;
    }
};

class WorldState {
public:
    static WorldState& Get();

    std::unique_ptr<Node> scene, resident;
    std::string sceneName, nextName;
    std::function<void(Ref<Node>)> nextScene;
    CallList frames, lateFrames;
    std::vector<Ref<Component>> starts;
    std::vector<Node*> tagged;  // active nodes with a tag, in activation order
    std::vector<Node*> deadNodes;
    std::vector<Component*> deadComponents;
    Size pixels = {1080, 1920}, screen = {1080, 1920};
    bool layoutStale = false;

    Node* NewRoot(const char* name);
    void RunStarts();
    void CallFrames(CallList& list, void (Component::*hook)(), int Component::*index);
    void CallFrames();
    void CallLateFrames();
    void FreeDead();
    void FreeBranch(Node* node);
    void ChangeScene();
    void OpenScene(std::string name, const std::function<void(Ref<Node>)>& build);
    void UpdateLayout();
};
