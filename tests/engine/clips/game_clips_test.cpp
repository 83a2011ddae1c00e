// The game's flow hangs on clips that call operations: whoever waits for one must get it.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <set>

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
        const auto add = [&](const ClipNames& names) {
            for (size_t i = 0; names.entries && i < names.entries->size(); i++)
                clips.push_back((*names.entries)[i].clip);
        };
        if (const Ref<Animator> animator = node.Get<Animator>()) add(animator->fields.states);
        if (const Ref<Clips> player = node.Get<Clips>()) {
            add(player->fields.names);
            if (const Clip* clip = player->Find(player->fields.play)) clips.push_back(clip);
        }
        for (Component* c = node.FirstComponent(); c && !clips.empty(); c = c->Next()) {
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
