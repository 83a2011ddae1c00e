// The scene that is shown, what survives it, and the frame that moves both.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"

// What the engine's rooms do in a frame, in this order; src/README.md tells the whole frame.
enum class FramePhase { Window, Loads, Pointer, Physics, Tweens, Clips, Particles, Canvases, Drawing };

// A static object of this kind has its function called in each frame.
struct FrameStep {
    FrameStep(FramePhase phase, void (*step)());
};

namespace World {

Ref<Node> Scene();     // the root of the active scene
Ref<Node> Resident();  // the root of what survives a change of scenes
const std::string& SceneName();
// At the end of the frame the old scene is destroyed completely, then `build` fills the new one, and all of it is
// activated at once. Of several requests in a frame the last one counts.
void SwitchScene(std::string name, std::function<void(Ref<Node> root)> build);

// One frame of so many seconds; 0.05 at most are counted.
void RunFrame(double seconds);

// Active nodes, "/UICanvas/GamePanel" from a root's children on. None when there is none.
Ref<Node> Find(std::string_view path);
Ref<Node> FindTagged(std::string_view tag);
std::vector<Ref<Node>> AllTagged(std::string_view tag);

Size ScreenPixels();
void SetScreenPixels(Size size);
Size ScreenSize();  // canvas units that fit on it: 1080 wide, on screens wider than 9:16 1920 high

void Reset();  // destroys everything: for the program's end and between tests

}  // namespace World
