/*
 * Shows a picture chosen by name and folder on the node's PictureComponent, checking first that
 * the key exists, so a failed lookup changes nothing.
 */
#include "assets/dynamic_string_image.h"

#include "engine/base/log.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"

namespace {

const Registered<DynamicStringImage> Class("DynamicStringImage");

}  // namespace

void DynamicStringImage::SetSpriteByName(const std::string& assetName, const std::string& groupName) {
    // Group "ui" and name "star" give "ui/star".
    const std::string key = groupName.empty() ? assetName : groupName + "/" + assetName;
    if (Picture::Exists(key)) {
        node->Get<PictureComponent>()->SetPicture(key);
    } else {
        LogError("DynamicStringSprite.SetSprite create fail key = {}", key);
    }
}
