// The frame loop, the active scene, scene switching and global node lookup.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/node.h"

// The engine's phases of a frame, in order. docs/architecture.md describes the whole frame.
enum class FramePhase { Window, Loads, Pointer, Physics, Tweens, Clips, Particles, Canvases, Drawing };

// Define a static FrameStep to have `step` called in that phase of every frame.
struct FrameStep {
    FrameStep(FramePhase phase, void (*step)());
};

namespace World {

Ref<Node> Scene();     // the root of the active scene
Ref<Node> Resident();  // the root of nodes that survive scene switches
const std::string& SceneName();
// At the end of the frame the old scene is destroyed, then `build` fills the new one, which is activated as a whole.
// The last request in a frame wins.
void SwitchScene(std::string name, std::function<void(Ref<Node> root)> build);

// `seconds` is clamped to 0.05.
void RunFrame(double seconds);

// These find active nodes only, or return null. A path such as "/UICanvas/GamePanel" starts below the scene's or the
// resident root.
Ref<Node> Find(std::string_view path);
Ref<Node> FindTagged(std::string_view tag);

Size ScreenPixels();
void SetScreenPixels(Size size);
Size ScreenSize();  // in canvas units: 1080 wide or, on screens wider than 9:16, 1920 high

void Reset();  // destroys everything: at exit and between tests

}  // namespace World
