// The `gallery` command: pages of UI pieces, text styles, tweens, clips and effects, for screenshots:
//     gallery effects FX_Base_
//     shot effects.png
#include <filesystem>
#include <numeric>
#include <set>

#include "driver.h"
#include "engine/assets/template.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/io/files.h"
#include "engine/particles/particles.h"
#include "engine/scene/camera.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"

namespace {

constexpr float Moments[] = {0.04f, 0.1f, 0.17f, 0.26f, 0.37f, 0.5f, 0.66f, 0.84f};  // fractions of the duration

class Page {
public:
    Page(Ref<Node> root, int columns, Size cell) : _root(root), _columns(columns), _cell(cell) {}
    bool IsFull() const { return float(_next / _columns + 1) * _cell.height > World::ScreenSize().height; }
    Ref<Node> Add(const std::string& label) {  // a point in the middle of the next cell
        const Size screen = World::ScreenSize();
        const Ref<Node> node = Node::Make(label, _root,
                                          {(float(_next % _columns) + 0.5f) * _cell.width - screen.width / 2,
                                           screen.height / 2 - (float(_next / _columns) + 0.5f) * _cell.height});
        _next++;
        if (label.empty()) return node;
        const Ref<Node> words = Node::Make("", node, {0, _cell.height / 2 - 14});
        words->SetSize({_cell.width - 8, 24});
        const Ref<Text> text = words->Add<Text>();
        text->fields.text = label;
        text->fields.size = 20;
        text->fields.color = Color();
        return node;
    }
    // Scales and centres the node's visible content to fit its cell.
    void Fit(Node& node) const {
        const Box seen = Seen(node).value_or(Box());
        const float scale = std::min(
            {1.f, (_cell.width - 16) / std::max(1.f, seen.width), (_cell.height - 50) / std::max(1.f, seen.height)});
        const Point middle = seen.Middle() - Point{node.ToWorld().x0, node.ToWorld().y0};
        node.SetScale(node.Scale() * scale);
        node.SetPosition(Point{0, -12} - middle * scale);
    }

private:
    static std::optional<Box> Seen(const Node& node) {
        std::optional<Box> all;
        const auto add = [&](const Box& box) {
            const float left = all ? std::min(all->x, box.x) : box.x, low = all ? std::min(all->y, box.y) : box.y;
            const float right = all ? std::max(all->Right(), box.Right()) : box.Right();
            const float top = all ? std::max(all->Top(), box.Top()) : box.Top();
            all = {left, low, right - left, top - low};
        };
        if (!node.IsActive()) return {};
        const Box own = node.LocalBox();
        for (const Point corner :
             {Point{own.x, own.y}, {own.Right(), own.y}, {own.x, own.Top()}, {own.Right(), own.Top()}}) {
            const Point place = Transform(node.ToWorld(), corner);
            if (node.Get<PictureComponent>() || node.Get<Text>()) add({place.x, place.y, 0, 0});
        }
        for (const Node* child = node.FirstChild(); child; child = child->Next()) {
            if (const std::optional<Box> below = Seen(*child)) add(*below);
        }
        return all;
    }

    Ref<Node> _root;
    int _columns, _next = 0;
    Size _cell;
};

// The keys in a folder that have this prefix, starting at `from`.
std::vector<std::string> Keys(const std::string& folder, const std::string& beginning, const std::string& from) {
    std::set<std::string> keys;
    const std::filesystem::path top = ProgramFolders().assets + "/views/" + folder;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
        const std::string key = entry.path().lexically_relative(top).replace_extension();
        if (entry.path().extension() == ".json" && key.starts_with(beginning) && key >= from) keys.insert(key);
    }
    if (keys.empty()) Fail("{} has nothing that begins with \"{}\"", folder, beginning);
    return {keys.begin(), keys.end()};
}

// Strips the game's components, which would need the page that the piece belongs to.
void KeepLooks(Node& node) {
    std::vector<Ref<Component>> others;
    for (Component* each = node.FirstComponent(); each; each = each->Next()) {
        const bool isLook = each->Class().draws || dynamic_cast<ClipPlayer*>(each) ||
                            dynamic_cast<LayoutGroup*>(each) || dynamic_cast<Mask*>(each);
        if (!isLook) others.push_back(each);
    }
    for (const Ref<Component>& other : others) other->Destroy();
    for (const Ref<Node>& child : node.Children()) KeepLooks(*child);
}

void ShowPieces(Ref<Node> root, Arguments& arguments) {
    Page page(root, 4, {270, 240});
    for (const std::string& key : Keys("ui", "", arguments.IsEmpty() ? "" : arguments.Word())) {
        if (page.IsFull()) return;
        const Ref<Node> cell = page.Add(key);
        cell->SetOn(false);
        const Ref<Node> piece = Template::Find("ui/" + key)->Copy(cell);
        KeepLooks(*piece);
        cell->SetOn(true);
        page.Fit(*piece);
    }
}

void ShowTexts(Ref<Node> root, Arguments&) {
    Page page(root, 3, {360, 120});
    const auto styles = NamesOf(TextStyle());
    const auto tones = NamesOf(Tone());
    for (size_t style = 0; style < styles.size(); style++) {
        for (size_t tone = 0; tone < tones.size(); tone++) {
            const Ref<Node> node =
                Node::Make("", page.Add(std::string(styles[style]) + ' ' + std::string(tones[tone])));
            node->SetSize({340, 80});
            Text::Fields& fields = node->Add<Text>()->fields;
            fields.style = TextStyle(style);
            fields.tone = Tone(tone);
            fields.text = "Teacup Evenings";
            fields.size = 44;
        }
    }
}

struct Footprints : Component {  // leaves a dot where it was in each frame
    void OnLateFrame() override {
        const Ref<Node> dot = Node::Make("", node->Parent(), node->Position());
        dot->SetSize({5, 5});
        dot->Add<Image>()->fields.color = Rgb(0xffe27a);
    }
};

void ShowTweens(Ref<Node> root, Arguments&) {
    Page page(root, 5, {216, 200});
    const auto mover = [&](const std::string& label) {
        const Ref<Node> node = Node::Make("", page.Add(label), {-70, -60});
        node->SetSize({24, 24});
        node->Add<Image>()->fields.color = Rgb(0xf04a70);
        node->Add<Footprints>();
        return node;
    };
    static constexpr const char* Ways[] = {"in", "out", "in-out"};
    static constexpr const char* Kinds[] = {"sine", "quad", "cubic", "quart", "expo", "circ", "back", "bounce"};
    for (int ease = 0; ease <= int(Ease::Step); ease++) {
        const int kind = ease - 1;
        const Ref<Node> node = mover(ease == 0                 ? "linear"
                                     : ease == int(Ease::Step) ? "step"
                                                               : fmt::format("{} {}", Ways[kind % 3], Kinds[kind / 3]));
        MoveX(node, 70, 2).Ease(Ease::Linear);
        MoveY(node, 40, 2).Ease(Ease(ease));
    }
    MoveAlong(mover("points"), {{-40, 40}, {0, -50}, {40, 40}, {70, -60}}, 2).Ease(Ease::Linear);
    const Ref<Node> punched = mover("punch");
    Punch(punched, {0, 80}, 1).Loop(2);
    MoveX(punched, 70, 2).Ease(Ease::Linear);
    const Ref<Node> steps = mover("sequence");
    Sequence(steps)
        .Append(MoveY(steps, 40, 1))
        .Join(Rotate(steps, 45, 1))
        .Append(MoveX(steps, 70, 1))
        .Join(Scale(steps, 2, 1));
}

void ShowClips(Ref<Node> root, Arguments& arguments) {
    const std::string key = arguments.Word();
    const Ref<Template> view = Template::Find(key);
    if (!view) Fail("there is no template {}", key);
    Page page(root, int(std::size(Moments)), {135, 190});
    const Node* top = &view->Root();
    if (!arguments.IsEmpty()) {
        const std::string path = arguments.Word();
        top = top->Find(path).Get();
        if (!top) Fail("{} has no {}", key, path);
    }
    for (const Ref<ClipPlayer>& player : top->GetAllBelow<ClipPlayer>()) {
        for (const std::string& name : player->Names()) {
            for (const float moment : Moments) {
                if (page.IsFull()) return;
                const Ref<Node> copy = player->node->Copy(page.Add(moment == Moments[0] ? name : ""));
                for (const Ref<ClipPlayer>& own : copy->GetAllBelow<ClipPlayer>()) own->SetEnabled(false);
                page.Fit(*copy);
                for (Component* c = copy->FirstComponent(); c; c = c->Next()) {
                    auto* own = dynamic_cast<ClipPlayer*>(c);
                    if (own && own->Find(name) == player->Find(name)) own->Sample(name, moment);
                }
            }
        }
    }
}

struct Later : Component {  // starts an effect after a delay
    std::string effect;
    double at = 0;
    void OnFrame() override {
        if (at < 0 || (at -= 1 / 60.) > 0) return;
        at = -1;
        Template::Find("effects/" + effect)->Copy(node);
    }
};

void ShowEffects(Ref<Node> root, Arguments& arguments) {
    const std::string beginning = arguments.IsEmpty() ? "" : arguments.Word();
    Page page(root, int(std::size(Moments)), {135, 160});
    for (const std::string& key : Keys("effects", beginning, arguments.IsEmpty() ? "" : arguments.Word())) {
        const Ref<Particles> particles = Template::Find("effects/" + key)->Root().GetBelow<Particles>();
        if (!particles) continue;
        if (page.IsFull()) return;
        for (const float moment : Moments) {
            const Ref<Node> node = Node::Make("", page.Add(moment == Moments[0] ? key : ""));
            node->SetScale(0.4f);
            const Ref<Later> later = node->Add<Later>();
            later->effect = key;
            later->at = 3 - (particles->Data().loop ? 2 + moment : particles->Data().length * moment);
        }
    }
}

constexpr struct {
    std::string_view name;
    void (*show)(Ref<Node> root, Arguments& arguments);
    double seconds;  // until there is something to see
} Pages[] = {{"pieces", ShowPieces, 1},
             {"texts", ShowTexts, 0},
             {"tweens", ShowTweens, 2.1},
             {"clips", ShowClips, 0},
             {"effects", ShowEffects, 3}};

const DriveCommand Gallery("gallery",
                           "pieces [FROM] | texts | tweens | clips TEMPLATE [PATH] | effects [BEGINNING [FROM]]",
                           [](Arguments& arguments) {
                               const std::string name = arguments.Word();
                               for (const auto& page : Pages) {
                                   if (page.name != name) continue;
                                   World::SwitchScene(name, [](Ref<Node>) {});
                                   StepFrame();
                                   const Ref<Node> camera = Node::Make("MainCamera", World::Scene());
                                   camera->Add<Camera>()->fields.size = World::ScreenSize().height / 2;
                                   const Ref<Node> canvas = Node::Make("Canvas", World::Scene());
                                   canvas->Add<Canvas>();
                                   const Ref<Node> ground = Node::Make("Ground", canvas);
                                   ground->SetSize(World::ScreenSize());
                                   ground->Add<Image>()->fields.color = Rgb(0x8f62b6);
                                   page.show(ground, arguments);
                                   StepSeconds(page.seconds);
                                   return;
                               }
                               Fail("there is no page {}", name);
                           });

}  // namespace
