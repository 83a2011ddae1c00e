#include "engine/scene/world.h"

#include <algorithm>
#include <array>

#include "engine/base/log.h"
#include "engine/scene/world_state.h"
#include "engine/time/clocks.h"

namespace {

constexpr double LongestFrame = 0.05;  // a stall doesn't make the game jump ahead

auto& Steps() {
    static std::array<std::vector<void (*)()>, size_t(FramePhase::Drawing) + 1> steps;
    return steps;
}

void Run(FramePhase phase) {
    for (void (*step)() : Steps()[size_t(phase)]) step();
}

}  // namespace

FrameStep::FrameStep(FramePhase phase, void (*step)()) {
    Steps()[size_t(phase)].push_back(step);
}

WorldState& WorldState::Get() {
    static WorldState state;
    return state;
}

Node* WorldState::NewRoot(const char* name) {
    Node* root = new Node(name);
    root->_placement.anchor = {{0.5f, 0.5f}, true, true};
    return root;
}

void WorldState::RunStarts() {
    for (size_t i = 0; i < starts.size(); i++) {  // OnStart may add more
        Component* component = starts[i].Get();
        if (!component || !component->_live || component->_started) continue;
        component->_started = true;
        Guarded([&] { component->OnStart(); });
    }
    starts.clear();
}

void WorldState::CallFrames(CallList& list, void (Component::*hook)(), int Component::*index) {
    const size_t count = list.members.size();
    for (size_t i = 0; i < count; i++) {
        Component* component = list.members[i];
        if (component && component->_started) Guarded([&] { (component->*hook)(); });
    }
    size_t kept = 0;
    for (Component* component : list.members) {
        if (!component) continue;
        component->*index = int(kept);
        list.members[kept++] = component;
    }
    list.members.resize(kept);
}

void WorldState::CallFrames() {
    CallFrames(frames, &Component::OnFrame, &Component::_frame);
}

void WorldState::CallLateFrames() {
    CallFrames(lateFrames, &Component::OnLateFrame, &Component::_lateFrame);
}

void WorldState::FreeBranch(Node* node) {
    for (Component* c = node->_firstComponent; c; c = c->_next) {
        if (c->_created) Guarded([&] { c->OnDestroy(); });
    }
    for (Node* child = node->_firstChild; child; child = child->_next) FreeBranch(child);
}

void WorldState::FreeDead() {
    while (!deadNodes.empty() || !deadComponents.empty()) {  // OnDestroy may destroy more
        for (Component* component : std::exchange(deadComponents, {})) {
            if (component->_created) Guarded([&] { component->OnDestroy(); });
            delete component;
        }
        const auto dead = std::exchange(deadNodes, {});
        for (Node* node : dead) FreeBranch(node);
        for (Node* node : dead) delete node;
    }
}

void WorldState::ChangeScene() {
    if (!nextScene) return;
    const auto build = std::exchange(nextScene, nullptr);
    if (scene) {
        scene.release()->Destroy();
        FreeDead();
    }
    OpenScene(std::exchange(nextName, {}), build);
}

void WorldState::OpenScene(std::string name, const std::function<void(Ref<Node>)>& build) {
    sceneName = std::move(name);
    scene.reset(NewRoot(sceneName.c_str()));
    Guarded([&] { build(scene.get()); });
    scene->Wake();
}

void WorldState::UpdateLayout() {
    if (!std::exchange(layoutStale, false)) return;
    for (Node* root : {scene.get(), resident.get()}) {
        if (root) root->UpdateLayout(screen, false);
    }
}

namespace World {

Ref<Node> Scene() {
    WorldState& state = WorldState::Get();
    if (!state.scene) state.OpenScene("", [](Ref<Node>) {});  // an empty scene until the first switch
    return state.scene.get();
}

Ref<Node> Resident() {
    WorldState& state = WorldState::Get();
    if (!state.resident) {
        state.resident.reset(state.NewRoot("Resident"));
        state.resident->SetOn(false);
        state.resident->SetOn(true);  // activates it, as there is no parent to do so
    }
    return state.resident.get();
}

const std::string& SceneName() {
    return WorldState::Get().sceneName;
}

void SwitchScene(std::string name, std::function<void(Ref<Node>)> build) {
    WorldState::Get().nextName = std::move(name);
    WorldState::Get().nextScene = std::move(build);
}

void RunFrame(double seconds) {
    WorldState& state = WorldState::Get();
    FrameClock& time = GameTime();
    time.frame++;
    time.unscaledDelta = std::clamp(seconds, 0., LongestFrame);
    time.unscaledNow += time.unscaledDelta;
    time.delta = time.unscaledDelta * time.scale;
    time.now += time.delta;

    Run(FramePhase::Window);
    Run(FramePhase::Loads);
    Run(FramePhase::Pointer);
    state.RunStarts();
    Run(FramePhase::Physics);
    routines::ResumeAfterPhysics();
    state.CallFrames();
    routines::ResumeDue();
    Run(FramePhase::Tweens);
    Run(FramePhase::Clips);
    Run(FramePhase::Particles);
    state.CallLateFrames();
    state.RunStarts();  // so that nothing is drawn before its OnStart
    Run(FramePhase::Canvases);
    state.UpdateLayout();
    Run(FramePhase::Drawing);
    routines::ResumeAtFrameEnd();
    state.FreeDead();
    state.ChangeScene();
}

Ref<Node> Find(std::string_view path) {
    if (path.starts_with('/')) path.remove_prefix(1);
    WorldState& state = WorldState::Get();
    for (Node* root : {state.scene.get(), state.resident.get()}) {
        const Ref<Node> found = root ? root->Find(path) : nullptr;
        if (found && found->IsActive()) return found;
    }
    return nullptr;
}

Ref<Node> FindTagged(std::string_view tag) {
    const auto& all = WorldState::Get().tagged;
    const auto found = std::ranges::find(all, tag, &Node::Tag);
    return found == all.end() ? nullptr : *found;
}

Size ScreenSize() {
    return WorldState::Get().screen;
}

Size ScreenPixels() {
    return WorldState::Get().pixels;
}

void SetScreenPixels(Size size) {
    WorldState& state = WorldState::Get();
    if (state.pixels == size || size.width <= 0 || size.height <= 0) return;
    state.pixels = size;
    state.screen = size.width * 16 > size.height * 9 ? Size{size.width / size.height * 1920, 1920}
                                                     : Size{1080, size.height / size.width * 1080};
    for (Node* root : {state.scene.get(), state.resident.get()}) {
        if (root) root->MarkLayout();
    }
}

void Reset() {
    WorldState& state = WorldState::Get();
    for (auto* root : {&state.scene, &state.resident}) {
        if (*root) root->release()->Destroy();
    }
    state.FreeDead();
    routines::Clear();
    state.starts.clear();
    state.nextScene = nullptr;
    state.nextName.clear();
    state.sceneName.clear();
    state.pixels = {1080, 1920};
    state.screen = {1080, 1920};
    GameTime() = {};
}

}  // namespace World
