// How a node stands without its clips. All clips that move a node share it, so that one which ends or is replaced in
// the middle leaves no trace in the next. What code sets meanwhile counts as the new place to start from.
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
    void Relax();  // everything as it is without clips

private:
    float Rest(Part part);
    void Set(Part part, float value);
    float Read(Part part) const;
};
