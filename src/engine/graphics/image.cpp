#include "engine/graphics/image.h"

#include <algorithm>
#include <vector>

#include "engine/scene/registered.h"

namespace {

const Registered<Image> image("Image");
const Registered<Sprite> sprite("Sprite");
const Registered<Mask> mask("Mask");

std::vector<Mask*> Masks;

// The convex polygons of a box that a fill leaves visible.
struct Shapes {
    Point corners[4][4];
    int corner = 4, count = 1;
};
Shapes FillShapes(const Fill& fill, const Box& box) {
    Shapes shapes;
    const float amount = fill.amount;
    if (fill.from != FillFrom::Circle) {
        Box part = box;
        if (fill.from == FillFrom::Left || fill.from == FillFrom::Right) part.width *= amount;
        if (fill.from == FillFrom::Top || fill.from == FillFrom::Bottom) part.height *= amount;
        if (fill.from == FillFrom::Right) part.x = box.Right() - part.width;
        if (fill.from == FillFrom::Top) part.y = box.Top() - part.height;
        const Point corners[] = {
            {part.x, part.y}, {part.Right(), part.y}, {part.Right(), part.Top()}, {part.x, part.Top()}};
        std::copy_n(corners, 4, shapes.corners[0]);
        return shapes;
    }
    const Point middle = box.Middle();
    const float radius = box.width + box.height;  // reaches beyond the corners
    auto rim = [&](float turns) {
        const float angle = turns * 2 * float(M_PI);
        return middle + Point{std::sin(angle), std::cos(angle)} * radius;
    };
    shapes.corner = 3;
    shapes.count = 0;
    for (float start = 0; start < amount && shapes.count < 4; start += 0.25f) {
        const Point corners[] = {middle, rim(start), rim(std::min(start + 0.25f, amount))};
        std::copy_n(corners, 3, shapes.corners[shapes.count++]);
    }
    return shapes;
}

void PushMask(DrawList& list, const Mask& mask, const Matrix& sceneToScreen, bool outside) {
    const Matrix matrix = Multiply(sceneToScreen, mask.node->ToWorld());
    const Box box = mask.node->LocalBox();
    if (!mask.fields.round) return list.PushClip(matrix, box, outside);
    std::array<Point, 32> rim;
    for (size_t i = 0; i < rim.size(); i++) {
        const float angle = float(i) * 2 * float(M_PI) / float(rim.size());
        rim[i] = box.Middle() + Point{std::cos(angle) * box.width / 2, std::sin(angle) * box.height / 2};
    }
    list.PushClip(matrix, rim, outside);
}

}  // namespace

bool ReadValue(const Value& from, Sliced& to) {
    to = {};
    to.sidesOnly = from.IsText() && from.Text() == "x";
    to.on = from.Bool() || from.IsNumber() || to.sidesOnly;
    to.corners = float(from.Real(1));
    return from.IsBool() || to.on;
}

void PictureComponent::SetPicture(const Picture& picture) {
    if (fields.picture == picture) return;
    fields.picture = picture;
    if (!node->GetPlacement().hasSize) node->MarkLayout();
}

void PictureComponent::OnEnable() {
    if (fields.order) node->pictureOrder = fields.order;
}

void PictureComponent::Prepare() {
    if (!node->Get<PictureLoader>()) fields.picture.Prepare();
}

std::optional<Size> PictureComponent::ContentSize() {
    if (!fields.picture) return {};
    return fields.picture.GetSize();
}

void PictureComponent::Draw(DrawList& list, const Matrix& toScreen) {
    if (replaced || fields.color.alpha <= 0 || fields.fill.amount <= 0 || (!fields.picture && fields.color == Color()))
        return;
    const Box box = node->LocalBox();
    if (fields.mask == MaskUse::None) return DrawFilled(list, toScreen, box);
    const auto inverse = Invert(node->ToWorld());
    if (!inverse) return;
    const Matrix sceneToScreen = Multiply(toScreen, *inverse);
    if (fields.mask == MaskUse::Outside) {
        for (const Mask* mask : Masks) PushMask(list, *mask, sceneToScreen, true);
        DrawFilled(list, toScreen, box);
        for (size_t i = 0; i < Masks.size(); i++) list.PopClip();
        return;
    }
    for (size_t i = 0; i < Masks.size(); i++) {  // what an earlier mask shows isn't drawn again
        for (size_t earlier = 0; earlier < i; earlier++) PushMask(list, *Masks[earlier], sceneToScreen, true);
        PushMask(list, *Masks[i], sceneToScreen, false);
        DrawFilled(list, toScreen, box);
        for (size_t k = 0; k <= i; k++) list.PopClip();
    }
}

void PictureComponent::DrawFilled(DrawList& list, const Matrix& toScreen, const Box& box) {
    const Fill& fill = fields.fill;
    if (fill.amount >= 1) return DrawPicture(list, toScreen, box);
    if (fields.sliced.on && (fill.from == FillFrom::Left || fill.from == FillFrom::Right)) {
        const float width = std::max(box.width * fill.amount, std::min(box.width, box.height));
        return DrawPicture(list, toScreen,
                           {fill.from == FillFrom::Right ? box.Right() - width : box.x, box.y, width, box.height});
    }
    const Shapes shapes = FillShapes(fill, box);
    for (int i = 0; i < shapes.count; i++) {
        list.PushClip(toScreen, std::span(shapes.corners[i], size_t(shapes.corner)));
        DrawPicture(list, toScreen, box);
        list.PopClip();
    }
}

void PictureComponent::DrawPicture(DrawList& list, const Matrix& toScreen, Box box) {
    const Paint paint = {
        .color = fields.color, .grey = fields.grey, .shine = fields.shine, .shineStrength = fields.shineStrength};
    if (!fields.picture) return list.AddPicture(toScreen, Pictures::White().Use(), box, paint);
    const Region region = fields.picture.Use();
    Slices slices = fields.picture.GetSlices();
    if (fields.sliced.on) {
        if (border) slices = {slices.picture, border->left, border->bottom, border->right, border->top};
        if (fields.sliced.sidesOnly) slices.top = slices.bottom = 0;
        return list.AddSliced(toScreen, region, slices, fields.sliced.corners, box, paint);
    }
    if (fields.fit != PictureFit::Stretch) {
        const float across = box.width / slices.picture.width, up = box.height / slices.picture.height;
        const float scale = fields.fit == PictureFit::Cover ? std::max(across, up) : std::min(across, up);
        const float width = slices.picture.width * scale, height = slices.picture.height * scale;
        box = {box.x + (box.width - width) / 2, box.y + (box.height - height) / 2, width, height};
    }
    list.AddPicture(toScreen, region, box, paint);
}

void Mask::OnEnable() {
    Masks.push_back(this);
}
void Mask::OnDisable() {
    std::erase(Masks, this);
}
