/*
 * Remembers a node's rest values next to those last shown by an animation, so that clips can work
 * relative to the rest pose and be undone. Of gives a node a single shared Pose, so several
 * players on it use the same rest values.
 */
#include "engine/clips/pose.h"

#include "engine/graphics/image.h"
#include "engine/scene/registered.h"

namespace {

const Registered<Pose> PoseClass("Pose");

}  // namespace

Ref<Pose> Pose::Of(Node& node) {
    const Ref<Pose> known = node.Get<Pose>();
    return known ? known : node.Add<Pose>();
}

float Pose::Read(Part part) const {
    switch (part) {
        case X:
            return node->At().x;
        case Y:
            return node->At().y;
        case Rotation:
            return node->Rotation();
        case ScaleX:
            return node->Scale().x;
        case ScaleY:
            return node->Scale().y;
        default:
            return node->Alpha();
    }
}

float Pose::Rest(Part part) {
    const float now = Read(part);
    // A value other than the last one shown was set by other code and becomes the new rest. If 110
    // was shown for a rest of 100 and the node now stands at 200, the rest is 200.
    if (!fields.known[part] || now != fields.shown[part]) {
        fields.known[part] = true;
        fields.rest[part] = now;
    }
    return fields.rest[part];
}

void Pose::Set(Part part, float value) {
    fields.shown[part] = value;
    switch (part) {
        case X:
            return node->SetAt({value, node->At().y});
        case Y:
            return node->SetAt({node->At().x, value});
        case Rotation:
            return node->SetRotation(value);
        case ScaleX:
            return node->SetScale({value, node->Scale().y});
        case ScaleY:
            return node->SetScale({node->Scale().x, value});
        default:
            return node->SetAlpha(value);
    }
}

void Pose::Show(const Picture& picture) {
    const Ref<PictureComponent> image = node->Get<PictureComponent>();
    if (!image) return;
    if (!(image->fields.picture == fields.shownPicture)) fields.restPicture = image->fields.picture;
    fields.shownPicture = picture;
    image->SetPicture(picture);
}

void Pose::RestorePose() {
    for (int part = 0; part < Count; part++) {
        // Rest runs before Set, so changes made by other code survive; parts that were never
        // animated are left alone.
        if (fields.known[size_t(part)]) Set(Part(part), Rest(Part(part)));
    }
    if (fields.shownPicture) Show(fields.restPicture);
}
