#include "home/wardrobe/clothes_list.h"

#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "foundation/saves/user_module.h"
#include "home/wardrobe/role_clothes_conf.h"
#include "home/wardrobe/role_clothes_config.h"

namespace {

const Registered<ClothesList> ClothesListClass("ClothesList");

int SortValue(int outfit) {
    const auto& user = User();
    const RoleClothesConfBase& conf = OutfitConf(outfit);
    if (user.RoleIndex == outfit) return 10000000;
    if (conf.New == 1) return 1000000;
    if (conf.Hot == 1) return 100000;
    if (user.IsHaveClothes(outfit)) return (10 - conf.Quality) * 10000;
    if (conf.From == RoleClothesConfBase::Activity && !user.IsHaveActivityClothes(outfit)) return 100;
    return (10 - conf.Quality) * 1000;
}

}  // namespace

void ClothesList::Fill() {
    _openPosition = node->Position();
    _outfits = RoleClothesConfig::ReturnList(fields.type);
    ReSort(_outfits);
}

void ClothesList::ReSort(const std::vector<int>& changed) {
    for (int outfit : changed) _sortValues[outfit] = SortValue(outfit);
    RoleClothesConfig::Sort(_outfits, [this](int a, int b) { return _sortValues[a] >= _sortValues[b]; });
    for (const Ref<Node>& cell : _content->Children()) cell->Destroy();
    for (int outfit : _outfits) {
        const Ref<Node> cell = Assets::Make("PopView/RoleClothesItem", _content);
        cell->SetName(std::to_string(outfit));
        const Ref<Toggle> toggle = cell->Get<Toggle>();
        toggle->fields.group = node->Name();
        toggle->onChange.Add({this, [this, outfit](bool on) {
                                  if (on) OnSelect(outfit);
                              }});
        cell->Get<RoleClothesItem>()->SetIcon(outfit);
    }
    _content->SetSize({0, _content->Get<Grid>()->fields.cell.height * float(_outfits.size())});
    FitBackground();
}

void ClothesList::FitBackground() {
    const float spare = _content->Parent()->GetSize().height - _content->GetSize().height;
    _background->SetSize({0, node->GetSize().height - std::max(spare, 0.f)});
}

void ClothesList::ShowWorn() {
    for (const Ref<Node>& cell : _content->Children()) cell->Get<RoleClothesItem>()->ShowWorn();
}

void ClothesList::Deselect(int except) {
    for (size_t i = 0; i < _outfits.size(); i++) {
        if (_outfits[i] != except) Cell(int(i))->Get<Toggle>()->SetOn(false);
    }
}

Tween ClothesList::Open() {
    Deselect();
    ShowWorn();
    CloseNow();
    node->SetPosition(_openPosition + Away);
    node->SetOn(true);
    FitBackground();  // a cut-out shortens the list once it is on
    return Move(node, _openPosition, SlideTime).Delay(SlideGap).Then(this, [this] { _closer->SetEnabled(true); });
}

void ClothesList::Close() {
    _closer->SetEnabled(false);
    KillTweens(node);
    Move(node, _openPosition + Away, SlideTime).Then(this, &ClothesList::CloseNow);
}

void ClothesList::CloseNow() {
    _closer->SetEnabled(false);
    KillTweens(node);
    node->SetOn(false);
}
