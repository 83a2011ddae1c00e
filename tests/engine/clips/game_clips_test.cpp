// Game flow depends on clip events: every operation that a node waits for must be called by a clip or button.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <set>

#include "assets/animation_controller.h"
#include "engine/assets/template.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/ui/button.h"
#include "support/baked_assets.h"

namespace {

class ViewCheck {
public:
    explicit ViewCheck(const Template& view) : _view(view) {
        FindButtons(view.Root());
        Check(view.Root());
    }

private:
    void FindButtons(const Node& node) {
        if (const Ref<Button> button = node.Get<Button>()) _calls.insert(button->fields.call);
        for (const Node* child = node.FirstChild(); child; child = child->Next()) FindButtons(*child);
    }
    void Check(const Node& node) const {
        std::vector<const Clip*> clips;
        for (Component* c = node.FirstComponent(); c; c = c->Next()) {
            const auto* player = dynamic_cast<const ClipPlayer*>(c);
            for (const std::string& name : player ? player->Names() : std::vector<std::string>()) {
                clips.push_back(player->Find(name));
            }
        }
        for (Component* c = node.FirstComponent(); c && !clips.empty(); c = c->Next()) {
            if (dynamic_cast<AnimationController*>(c)) continue;  // it also calls back when a clip simply ends
            for (const std::string& operation : OperationsOf(*c)) {
                const auto calls = [&](const Clip* clip) { return clip && clip->Calls(operation); };
                EXPECT_TRUE(_calls.contains(operation) || std::ranges::any_of(clips, calls))
                    << _view.Key() << ": " << c->Class().name << " on " << node.Path() << " waits for " << operation;
            }
        }
        for (const Node* child = node.FirstChild(); child; child = child->Next()) Check(*child);
    }

    const Template& _view;
    std::set<std::string> _calls;  // of its buttons
};

TEST(GameClips, CallWhatTheirNodesWaitFor) {
    const BakedAssets assets;
    const std::filesystem::path folder = ProgramFolders().assets + "/views";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string key = entry.path().lexically_relative(folder).replace_extension();
        if (entry.path().extension() == ".json" && !key.starts_with("clips/")) {
            const ViewCheck check(*Template::Find(key));
        }
    }
}

}  // namespace
