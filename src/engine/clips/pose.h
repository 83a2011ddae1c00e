// A node's rest pose, which clips animate relative to. All clips on a node share it, so an interrupted clip leaves no
// offset in the next. A value that code sets meanwhile becomes the new rest value.
#pragma once
#include <array>

#include "engine/graphics/picture.h"
#include "engine/scene/component.h"

class PictureComponent;

class Pose final : public Component {
public:
    enum Part : uint8_t { X, Y, Rotation, ScaleX, ScaleY, Alpha, Count };
    struct Fields {
        std::array<bool, Count> known{};
        std::array<float, Count> rest{}, shown{};
        Picture restPicture, shownPicture;
    } fields;

    static Ref<Pose> Of(Node& node);
    void Add(Part part, float more) { Set(part, Rest(part) + more); }
    void Multiply(Part part, float by) { Set(part, Rest(part) * by); }
    void Show(const Picture& picture);
    void RestorePose();

private:
    float Rest(Part part);
    void Set(Part part, float value);
    float Read(Part part) const;
};
