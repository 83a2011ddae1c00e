// Root of the level editor: owns the edited level, saves every change immediately and opens the panels.
#pragma once
#include <functional>
#include <memory>

#include "devtools/editor/edited_board.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/choice.h"
#include "engine/ui/text_input.h"

class LevelEditor final : public Component {
public:
    struct Fields {
        std::string ButtonPrefeb;
    } fields;
    static inline Ref<LevelEditor> Instance;
    Listeners<> onBallCount;  // the number of launcher balls changed

    void OnCreate() override;
    void OnStart() override;

    const LevelConf& Config() const { return _conf; }
    size_t BallNum() const { return _conf.BallList.size(); }
    void UpdateConf(const std::function<void(LevelConf&)>& change);  // every Update method saves
    void UpdateBullet(size_t index, int id);
    void UpdateChess(const EditedBoard& board);
    void UpdateGameMold(GameType type);
    void UpdateHardType(HardType type);
    void SpriteIdToType();  // derives the kinds of the fairy targets from their ids; doesn't save

    // One panel is open at a time.
    void OnBallEditClick() { ShowPanel(_editorPanel); }
    void OnSkillEditClick() { ShowPanel(_skillView); }
    void ShowBallPoolView() { ShowPanel(_ballPoolView); }
    void ShowButtonLinkView() { ShowPanel(_buttonLinkView); }
    void ShowSpriteView() { ShowPanel(_spriteView); }
    void ShowRevertView() { ShowPanel(_revertPanel); }
    bool HasPanelWithPalette() const;
    bool IsAllowToClose() const;  // the fairy panel needs either zero or ten target balls
    void ShowWarning();           // opens the fairy panel with its warning
    void ChangeSpriteBtnState();
    void ShowNotice(const std::string& text);  // a message box, e.g. why an action was refused

    void CopyLevelData();
    void PasteLevelData();
    void RestoreLevelData();
    void RestoreLevelB();
    void RestoreFromServer(bool isServer, const std::string& path);
    void ReturnPage();

private:
    static constexpr size_t SpriteBallCount = 10;
    void LoadConf();
    bool Save();  // to the local file, and to the developers' server if there is one
    // By an empty level if null. Also reloads the editor scene.
    void Replace(const std::shared_ptr<LevelConf>& level);
    void Refuse(const std::string& reason);
    void ShowPanel(const Ref<Node>& panel);
    void ShowDifficulty();
    void OnBallNumEdit(const std::string& text);

    Part<Text> _title{this, "Panel/TitlePanel/Text"}, _spriteCon{this, "Panel/TitlePanel/SpriteBtn/Config"};
    Part<Choice> _gameTypeDrop{this, "Panel/TitlePanel/Dropdown"}, _hardTypeDrop{this, "Panel/TitlePanel/ChooseDifBtn"},
        _winStreakDrop{this, "Panel/ButtomPanel/ChooseWinStreakBtn"};
    Part<TextInput> _ballNumInput{this, "Panel/ButtomPanel/BallNum"};
    Part<Node> _pageContent{this, "Panel/LevelList/PageScroll/Viewport/Content"};
    Part<Node> _editorPanel{this, "Panel/EditorPanel"}, _skillView{this, "Panel/SkillPanel"},
        _ballPoolView{this, "Panel/BallPoolPanel"}, _buttonLinkView{this, "Panel/ButtonLinkPanel"},
        _spriteView{this, "Panel/SpritePanel"}, _spriteTips{this, "Panel/SpritePanel/Tips"},
        _revertPanel{this, "Panel/RevertPanel"}, _notice{this, "Notice"};
    Part<Text> _noticeText{this, "Notice/Box/Text"};
    LevelConf _conf;
    int _curLevel = 1;
    std::string _whyUnreadable;  // while set, saving is refused to protect the file
};
