// Lays out and draws templates with the engine alone, without the game's classes. engine.mjs is its caller.
// Reads a JSON list of jobs (see Job) from stdin and writes one line of JSON for each: the template's nodes, depth
// first.
#include <cmath>
#include <filesystem>
#include <iostream>
#include <iterator>
#include <map>
#include <pugixml.hpp>

#include "core/game_theme.h"
#include "engine/assets/template.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/data/records.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/renderer.h"
#include "engine/io/files.h"
#include "engine/particles/particles.h"
#include "engine/scene/field_types.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "engine/text/text_layout.h"

namespace {

struct ClipPose {
    int node = 0;  // depth-first index of the node that plays the clip
    std::string name;
    double seconds = 0;
};

struct Job {
    std::string view, backdrop;  // template files, without ".json"
    std::string language = "En";
    Size size;               // of the screen, in canvas units
    std::string sampleText;  // for labels that are empty
    std::vector<ClipPose> clips;
    double seconds = 0;  // how long effects and clips run first; 0 shows the view as it is laid out, without them
    Point velocity;      // of the view while they run, for trails
    int seed = 1;
    std::string png;  // where to save a picture, if one is wanted
    float scale = 1;  // pixels per canvas unit
};

void SetLanguage(const std::string& language) {
    static std::string current;
    if (std::exchange(current, language) == language) return;
    Fonts::SetLanguage(language);
    std::map<std::string, std::string> texts;
    for (const std::string& name : {std::string("En"), language}) {  // English is the fallback
        pugi::xml_document document;
        document.load_file((ProgramFolders().assets + "/BubbleText/BubbleText-" + name + ".xml").c_str());
        for (const pugi::xml_node& entry : document.child("strings").children()) {
            texts[entry.attribute("key").value()] = entry.text().get();
        }
    }
    SetTranslator([texts](const std::string& key, auto&) {
        const auto found = texts.find(key);
        return found == texts.end() ? key : found->second;
    });
}

Ref<Node> Instantiate(const std::filesystem::path& file, Ref<Node> parent) {
    const std::string key = file.lexically_relative(ProgramFolders().assets + "/views");
    const Ref<Template> view = Template::Find(key);
    if (!view) std::exit(1);  // the log says why
    return view->Copy(parent);
}

void ListNodes(Node& node, std::vector<Ref<Node>>& nodes) {
    nodes.push_back(&node);
    for (Node* child = node.FirstChild(); child; child = child->Next()) ListNodes(*child, nodes);
}

void RemoveMotion(Node& root) {
    for (const Ref<ClipPlayer>& player : root.GetAllBelow<ClipPlayer>()) player->SetEnabled(false);
    for (const Ref<Effect>& effect : root.GetAllBelow<Effect>()) effect->Destroy();
    for (const Ref<Particles>& particles : root.GetAllBelow<Particles>()) particles->Destroy();
}

// Clips are sampled, not played: their events would call operations of the game.
void PoseClips(const Job& job, const std::vector<Ref<Node>>& nodes, double elapsed) {
    for (const ClipPose& pose : job.clips) {
        for (Component* c = nodes.at(pose.node)->FirstComponent(); c; c = c->Next()) {
            auto* player = dynamic_cast<ClipPlayer*>(c);
            const Clip* clip = player ? player->Find(pose.name) : nullptr;
            if (!clip) continue;
            const double share = (pose.seconds + elapsed) / clip->length;
            player->Sample(pose.name, float(clip->loop ? std::fmod(share, 1) : std::min(share, 1.)));
        }
    }
}

void Animate(const Job& job, const std::vector<Ref<Node>>& nodes) {
    const int frames = int(std::ceil(job.seconds * 60));
    const Point end = nodes[0]->At();
    for (int frame = 1; frame <= frames; frame++) {
        const double elapsed = job.seconds * frame / frames;
        nodes[0]->SetAt(end + job.velocity * float(elapsed - job.seconds));
        World::RunFrame(job.seconds / frames);
        PoseClips(job, nodes, elapsed);
    }
}

// "box" is [left, top, right, bottom] on the screen, y down.
std::string Describe(const Node& node, Size screen) {
    const Box box = node.LocalBox();
    const Matrix& m = node.ToWorld();
    const Point middle = Transform(m, box.Middle());
    const float x = screen.width / 2 + middle.x, y = screen.height / 2 - middle.y;
    const float reachX = (std::abs(m.xx) * box.width + std::abs(m.xy) * box.height) / 2;
    const float reachY = (std::abs(m.yx) * box.width + std::abs(m.yy) * box.height) / 2;
    std::string json =
        fmt::format(R"({{"box":[{:.1f},{:.1f},{:.1f},{:.1f}])", x - reachX, y - reachY, x + reachX, y + reachY);
    if (!node.IsActive()) json += R"(,"inactive":true)";
    if (node.Alpha() <= 0) json += R"(,"transparent":true)";
    if (const Ref<Text> text = node.Get<Text>(); text && !text->Words().empty()) {
        const TextRequest request = LayoutRequest(*text, {box.width, box.height});
        const auto layout = LayOut(request);
        json +=
            fmt::format(R"(,"text":{{"string":{},"area":[{},{}],"extent":[{},{}],"size":{},"wanted":{},"fits":{}}})",
                        PrintJson(request.words), box.width, box.height, layout->extent.width, layout->extent.height,
                        layout->size, request.size, layout->fits);
    }
    return json + '}';
}

bool SavePicture(const Job& job, Node& screen, std::unique_ptr<Renderer>& renderer) {
    const int width = int(std::round(job.size.width * job.scale)),
              height = int(std::round(job.size.height * job.scale));
    if (!renderer) renderer = Renderer::Open({.width = width, .height = height, .visible = false});
    if (!renderer) return false;
    renderer->Resize(width, height);
    World::SetScreenPixels({float(width), float(height)});
    screen.SetScale(World::ScreenSize().width / job.size.width);
    Painter::SetRenderer(renderer.get());
    const bool isSaved = Painter::SavePicture(job.png);
    Painter::SetRenderer(nullptr);
    return isSaved;
}

bool Run(const Job& job, std::unique_ptr<Renderer>& renderer) {
    SetLanguage(job.language);
    SeedRandom(job.seed);
    World::SetScreenPixels(job.size);
    const Ref<Node> screen = Node::Make("Screen", World::Scene());
    screen->SetOn(false);
    screen->SetSize(job.size);
    if (!job.backdrop.empty()) RemoveMotion(*Instantiate(job.backdrop, screen));
    std::vector<Ref<Node>> nodes;  // listed while inactive, before components add nodes of their own
    ListNodes(*Instantiate(job.view, screen), nodes);
    if (job.seconds == 0) RemoveMotion(*nodes[0]);
    for (const Ref<Text>& text : nodes[0]->GetAllBelow<Text>()) {
        if (text->Words().empty()) text->SetText(job.sampleText);
    }
    screen->SetOn(true);
    PoseClips(job, nodes, 0);
    Animate(job, nodes);

    std::string list;
    for (const Ref<Node>& node : nodes) list += (list.empty() ? "" : ",") + Describe(*node, job.size);
    fmt::print("[{}]\n", list);
    const bool isDone = job.png.empty() || SavePicture(job, *screen, renderer);
    World::Reset();
    return isDone;
}

}  // namespace

int main() {
    CurrentTheme = GameTheme();
    std::ios::sync_with_stdio(false);
    std::vector<Job> jobs;
    std::string error;
    const Value input = ParseJson(std::string(std::istreambuf_iterator<char>(std::cin), {}), &error);
    if (error.empty()) error = ReadRecord(input, jobs);
    if (!error.empty()) {
        fmt::print(stderr, "draw_views: can't read the jobs: {}\n", error);
        return 1;
    }
    SetConsoleLevel(LogLevel::Error);  // texts that don't fit are the caller's to report
    Painter::SetClearColor(Rgb(0x8d7aa6));
    std::unique_ptr<Renderer> renderer;  // opened for the first picture
    for (const Job& job : jobs) {
        if (!Run(job, renderer)) return 1;
    }
}
