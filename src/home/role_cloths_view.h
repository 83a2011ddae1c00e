// The wardrobe: the girl before her mirror, and two lists of outfits. What she tries on is chosen only when the player
// saves it.
#pragma once
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "home/clothes_list.h"
#include "home/role_ui_controller.h"

class RoleClothsView final : public Component {
public:
    static inline Ref<RoleClothsView> Instance;  // none before its level, and outside the home

    int RoleIndex() const { return _roleIndex; }  // the outfit that she has on here
    void DressByIndex(int outfit);
    void ReSortingClothesList();  // an event has begun or ended, or an outfit was gained

    void OnCreate() override { Instance = this; }
    void OnEnable() override;
    void OnStart() override;

private:
    std::array<Ref<ClothesList>, 2> Lists() const { return {_list1.Get(), _list2.Get()}; }
    Ref<Node> ButtonOf(Ref<ClothesList> list) const;
    void ShowRole(int outfit);
    void RefreshButtons();
    void RefreshMarks();
    void OpenList(Ref<ClothesList> list);
    bool CloseLists();
    void OnSelect(int outfit);
    void OnSaveClick();
    void OnBuyClick();
    void OnGetClick();
    Routine PayAndDress(int outfit);
    Routine Like();
    void ShowTip(const char* key);
    bool CloseTip();

    Part<Node> _roleRoot{this, "RoleRoot"}, _attireEff{this, "FX_UI_ChangeAttire"}, _iconBg{this, "IconBg"};
    Part<Node> _attireCoinBar{this, "TopAttireCoin"}, _tipRoot{this, "TipRoot"};
    Part<Button> _saveBtn{this, "SaveBtn"}, _buyBtn{this, "BuyBtn"}, _getBtn{this, "GetBtn"};
    Part<ClothesList> _list1{this, "ClothesList1"}, _list2{this, "ClothesList2"};
    Ref<RoleUIController> _role;
    std::string _roleKey;
    RoutineHandle _liking;
    Point _iconPos;
    int _roleIndex = 0;
    bool _isStart = false, _needsSorting = false;
};
