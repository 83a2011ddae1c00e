// Draws views as the engine shows them, without any code of the game: draw_views FOLDER LANGUAGE KEY...
// Each becomes KEY.png and KEY.txt: for every node the matrix of its upper left corner and its size, y down; or "off".
#include <cstdio>
#include <filesystem>
#include <map>
#include <pugixml.hpp>

#include "engine/assets/template.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/renderer.h"
#include "engine/platform/files.h"
#include "engine/scene/world.h"
#include "engine/text/fonts.h"
#include "engine/text/text.h"

namespace {

constexpr Size Screen = {1080, 1920};

void ReadWords(const std::string& language) {
    std::map<std::string, std::string> words;
    for (const std::string& name : {std::string("En"), language}) {  // the second replaces the first
        pugi::xml_document document;
        document.load_file((ProgramFolders().assets + "/BubbleText/BubbleText-" + name + ".xml").c_str());
        for (const pugi::xml_node& entry : document.child("strings").children()) {
            words[entry.attribute("key").value()] = entry.text().get();
        }
    }
    SetWords([words](const std::string& key, auto&) {
        const auto found = words.find(key);
        return found == words.end() ? key : found->second;
    });
}

void PrintBoxes(const Node& node, std::FILE* file) {
    if (!node.IsActive()) std::fprintf(file, "off ");
    const Matrix& m = node.ToWorld();
    const Box box = node.LocalBox();
    const Point corner = Transform(m, {box.x, box.Top()});
    std::fprintf(file, "%g %g %g %g %.3f %.3f %.3f %.3f\n", m.xx, -m.yx, -m.xy, m.yy, corner.x + Screen.width / 2,
                 Screen.height / 2 - corner.y, box.width, box.height);
    for (const Node* child = node.FirstChild(); child; child = child->Next()) PrintBoxes(*child, file);
}

// What moves would change the view as it is laid out.
void RemoveMotion(Node& node) {
    for (Component* c = node.FirstComponent(); c;) {
        Component* next = c->Next();
        for (const char* moving : {"Clips", "Animator", "Effect", "Particles"}) {
            if (c->Class().name == moving) c->Destroy();
        }
        c = next;
    }
    for (Node* child = node.FirstChild(); child; child = child->Next()) RemoveMotion(*child);
}

bool Show(const std::string& key, std::string file) {
    const Ref<Template> view = Template::Find(key);
    if (!view) return false;
    World::Scene()->SetOn(false);
    const Ref<Node> node = view->Copy(World::Scene());
    RemoveMotion(*node);
    World::Scene()->SetOn(true);
    const bool drawn = Painter::SavePicture(file + ".png");
    std::FILE* boxes = std::fopen((file + ".txt").c_str(), "w");
    if (boxes) {
        PrintBoxes(*node, boxes);
        std::fclose(boxes);
    }
    World::Reset();
    return drawn && boxes;
}

}  // namespace

int main(int count, char** words) {
    if (count < 4) {
        std::fprintf(stderr, "draw_views FOLDER LANGUAGE KEY...\n");
        return 1;
    }
    ProgramFolders().assets = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets";
    Fonts::SetLanguage(words[2]);
    ReadWords(words[2]);
    const auto renderer = Renderer::Open({"", int(Screen.width), int(Screen.height), false});
    if (!renderer) return 1;
    Painter::SetRenderer(renderer.get());
    Painter::SetGround(Rgb(0x8d7aa6));
    bool good = true;
    for (int i = 3; i < count; i++) {
        std::string name = words[i];
        for (char& letter : name) letter = letter == '/' ? '_' : letter;
        good &= Show(words[i], std::string(words[1]) + "/" + name);
    }
    Painter::SetRenderer(nullptr);
    return good ? 0 : 1;
}
