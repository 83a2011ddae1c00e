#include "engine/clips/skins.h"

#include <algorithm>

#include "engine/graphics/image.h"
#include "engine/scene/registered.h"

namespace {

const Registered<Skins> SkinsClass("Skins");

}  // namespace

bool Skins::Wear(const std::string& skin) {
    const auto found = fields.names.find(skin);
    if (found == fields.names.end()) return false;
    fields.skin = skin;
    const std::vector<std::string>& dressed = found->second;
    for (const auto& [slot, nodes] : fields.slots) {
        const bool has = std::ranges::find(dressed, slot) != dressed.end();
        for (const Ref<Node>& part : nodes) {
            const Ref<PictureComponent> image = part->Get<PictureComponent>();
            const std::string& key = image->fields.picture.Key();
            const std::string folder = key.substr(0, key.rfind('/') + 1);
            const std::string bare = folder + slot;  // the body part without clothes
            if (has) image->SetPicture(folder + skin + '-' + slot);
            if (!has && Picture::Exists(bare)) image->SetPicture(bare);
            part->SetOn(has || Picture::Exists(bare));
        }
    }
    return true;
}
