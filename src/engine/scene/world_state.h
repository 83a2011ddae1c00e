// The lists behind world.h, for the scene room alone.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"

// Who is called in each frame. Members may come and go while it is walked.
struct CallList {
    std::vector<Component*> members;  // null: has left
    void Add(Component* component, int& place) {
        place = int(members.size());
        members.push_back(component);
    }
    void Remove(int& place) {
        members[size_t(place)] = nullptr;
        place = -1;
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
    std::vector<Node*> tagged;  // active ones, in the order of their activation
    std::vector<Node*> deadNodes;
    std::vector<Component*> deadComponents;
    Size pixels = {1080, 1920}, screen = {1080, 1920};
    bool layoutStale = false;

    Node* NewRoot(const char* name);
    void RunStarts();
    void CallFrames(CallList& list, void (Component::*hook)(), int Component::*place);
    void CallFrames();
    void CallLateFrames();
    void FreeDead();
    void FreeBranch(Node* node);
    void ChangeScene();
    void OpenScene(std::string name, const std::function<void(Ref<Node>)>& build);
    void UpdateLayout();
};
