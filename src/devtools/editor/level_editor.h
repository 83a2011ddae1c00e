// The level that is edited, and what can be done with it as a whole. Panels change `conf`, the board's cells `board`.
#pragma once
#include <memory>

#include "devtools/editor/edited_board.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/choice.h"
#include "engine/ui/input.h"

class LevelEditor final : public Component {
public:
    static inline Ref<LevelEditor> Instance;
    Listeners<> onBallCount;  // the launcher has more balls or fewer
    LevelConf conf;
    EditedBoard board;

    void OnCreate() override;
    void OnStart() override;

    void Save();       // to the local file, and to the developers' server if there is one
    void SaveBoard();  // after a step that can be taken back; shows it
    void ChangeSpriteBtnState();
    bool IsSpriteListRight() const;  // what fairies aim at: none of it is chosen, or ten balls are

    void RestoreLevel(bool secondSet);  // as it came with the game
    void RestoreFromServer(bool isRemote, const std::string& folder);

    // What the buttons around the board call.
    void CopyLevel();
    void PasteLevel();
    void ResetPubble();  // takes the last step back
    void FlowerInit();   // a new board of flowers, where they are the goal
    void ClickWatchBall();
    void ExitPreview();
    void ScreenShot();  // of the preview, beside the level's file
    void ClickPlayGame();
    void ReturnPage();

private:
    static constexpr size_t SpriteBallCount = 10;
    void Replace(std::shared_ptr<LevelConf> level);  // none: by an empty one
    void ShowDifficulty();
    void OnBallNumEdit(const std::string& words);

    Part<Text> _title{this, "Panel/TitlePanel/Text"}, _spriteCon{this, "Panel/TitlePanel/SpriteBtn/Config"};
    Part<Choice> _gameTypeDrop{this, "Panel/TitlePanel/Dropdown"}, _hardTypeDrop{this, "Panel/TitlePanel/ChooseDifBtn"},
        _winStreakDrop{this, "Panel/ButtomPanel/ChooseWinStreakBtn"};
    Part<Input> _ballNumInput{this, "Panel/ButtomPanel/BallNum"};
    BoardHistory _backup;
    int _curLevel = 1;
};
