// The wardrobe page: a preview of the girl and two lists of outfits. An outfit she tries on is worn only after Save.
#pragma once
#include <set>

#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "home/wardrobe/clothes_list.h"
#include "home/wardrobe/role_ui_controller.h"
#include "ui/widgets/top_bar.h"

class GuideMainView;

class RoleClothsView final : public Component {
public:
    static inline Ref<RoleClothsView> Instance;  // null while it is locked, and outside the home
    static bool IsOpen();                        // the player has reached the unlock level

    int RoleIndex() const { return _roleIndex; }  // the previewed outfit
    void DressByIndex(int outfit);
    void ReSortingClothesList(int outfit);  // call when it was gained, or its event began or ended
    void JudgeShowClothesGuide();           // call when the pager arrives at this page

    // Called by the cells; `type` is the list, 1 or 2.
    void ShowNewOrHotClothesRedTip(int type);
    void HideNewOrHotClothesRedTip(int type);

    void OnCreate() override { Instance = this; }
    void OnEnable() override;
    void OnStart() override;

private:
    void ShowRole(int outfit);
    void RestartEffect();
    Routine Greet();
    Routine Like();

    void RefreshButtons();
    void OnSaveClick();
    void OnBuyClick();
    void OnGetClick();
    Routine ShowPurchase(int outfit);
    void ShowTip(const char* key);

    std::array<Ref<ClothesList>, 2> Lists() const { return {_list1.Get(), _list2.Get()}; }
    Ref<Node> ButtonOf(int type) const { return _iconBg->Find("AttireButton" + std::to_string(type)); }
    void SplashClothesProgress();
    void OpenList(Ref<ClothesList> list);
    bool CloseLists();
    void OnSelect(int outfit);
    void LightListButton(int type);
    void OnNewClothesTip();
    void ClearNewClothesTip();

    Routine ShowGuideView1();
    void ShowGuideView2();
    Routine ShowGuideView3();

    Part<Node> _roleRoot{this, "RoleRoot"}, _attireEff{this, "FX_UI_ChangeAttire"}, _iconBg{this, "IconBg"};
    Part<Node> _tipRoot{this, "TipRoot"}, _icons{this, "TopLeftNode"};
    Part<Text> _tipText{this, "TipRoot/Tip/TipText"};
    Part<Sprite> _background{this, "bg"};
    Part<Button> _codexBtn{this, "TopLeftNode/AtlasButton"};
    Part<TopBar> _attireCoinBar{this, "TopAttireCoin"};
    Part<Button> _saveBtn{this, "SaveBtn"}, _buyBtn{this, "BuyBtn"}, _getBtn{this, "GetBtn"};
    Part<Text> _price{this, "BuyBtn/BtnText"}, _greyPrice{this, "BuyBtn/NoBtnText"};
    Part<Node> _getText{this, "GetBtn/GetTxt"}, _signInText{this, "GetBtn/SIgnTxt"};
    Part<Node> _unavailableText{this, "GetBtn/NoGetTxt"};
    Part<ClothesList> _list1{this, "ClothesList1"}, _list2{this, "ClothesList2"};
    Ref<RoleUIController> _role;
    Ref<GuideMainView> _guideView;
    std::string _roleKey;
    std::set<int> _newOrHotTypes;  // lists with a new or hot outfit that was never selected
    std::vector<int> _unsorted;    // outfits that were put on or taken off since the lists were sorted
    RoutineHandle _liking, _guiding;
    Point _iconPos;
    int _roleIndex = 0;
    bool _isStart = false;
};
