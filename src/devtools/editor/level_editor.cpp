/*
 * Keeps one level in memory as _conf and writes it out after each edit. OnCreate takes the
 * selected level's number and loads it, and OnStart then fills the controls from it. Edits change
 * _conf and end in Save, which updates the level list's cache, writes or removes the local file
 * and posts the level to the file server. Paste and restore go through Replace, which reloads the
 * scene on success, so the controls are built anew from the saved level. While _whyUnreadable is
 * set, Save refuses, so a damaged file isn't overwritten by edits.
 */
#include "devtools/editor/level_editor.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <filesystem>

#include "board/pieces/ball_config.h"
#include "core/log_help.h"
#include "devtools/editor/chess_editor.h"
#include "devtools/editor/level_editor_mgr.h"
#include "devtools/file_server.h"
#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/graphics/image.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "events/treasure/gift_bag_module.h"
#include "foundation/cache.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/game_modes.h"
#include "foundation/tables/level_conf_mgr.h"
#include "scenes/loading_mgr.h"
#include "scenes/resident.h"

namespace {

constexpr const char* CopiedKey = "LoadLevel";
constexpr int MaxBalls = 999;

// Modes with an empty editorName are left out, so a drop-down index counts in this list and not in
// GameModes.
std::vector<ModeInfo> OfferedModes() {
    std::vector<ModeInfo> modes(std::begin(GameModes), std::end(GameModes));
    std::erase_if(modes, [](const ModeInfo& mode) { return !*mode.editorName; });
    return modes;
}

// What the editor would save for this level without any change.
std::string SavedText(LevelConf level, int id) {
    // Both levels that Save compares get the same id and pass through the same board conversion,
    // so a difference in the texts is a difference in content. The parameter is a copy, so the
    // caller's level stays unchanged.
    level.Id = id;
    EditedBoard(level).WriteTo(level);
    return PrintJson(WriteRecord(level));
}

const Registered<LevelEditor> LevelEditorClass("LevelEditor");
const Operation<LevelEditor> LevelEditorOperations[] = {{"OnBallEditClick", &LevelEditor::OnBallEditClick},
                                                        {"OnSkillEditClick", &LevelEditor::OnSkillEditClick},
                                                        {"ShowSpriteView", &LevelEditor::ShowSpriteView},
                                                        {"ShowRevertView", &LevelEditor::ShowRevertView},
                                                        {"CopyLevelData", &LevelEditor::CopyLevelData},
                                                        {"PasteLevelData", &LevelEditor::PasteLevelData},
                                                        {"ReturnPage", &LevelEditor::ReturnPage}};

}  // namespace

void LevelEditor::OnCreate() {
    Instance = this;
    if (Cache.LastSceneName == "Game") {
        Resident::Instance().GameLoader.Release();
        ConfigMgr::Instance().ClearLevelConf();  // the play test's level must not stay the game's current one
    }
    Cache.LastSceneName = "LevelEditor";
    Cache.CurScene = SceneType::LevelEditor;
    Cache.IsPlayTest = false;
    Garden().SetIsInTreasureRoom(false);  // or a play test would be a round of the garden
    BallConfMgr::Instance().Init();
    BallConfMgr::Instance().IsInPreview = false;  // leaving the preview reloads this scene
    // Must come before LoadConf, which loads, numbers and saves the level under _curLevel.
    _curLevel = LevelEditorMgr::Instance().GetCurLevel();
    LoadConf();
}

// There are three outcomes. A readable level is taken over. A missing one is created by saving the
// default _conf. One that exists but can't be read sets _whyUnreadable first, so the Save at the
// end writes nothing and shows the reason instead.
void LevelEditor::LoadConf() {
    LogDebug("LoadConf: {}", _curLevel);
    std::string error;
    const auto level = LevelEditorMgr::Load(_curLevel, &error);
    if (level) _conf = *level;
    // Set whether or not loading worked, so the level carries the number it is edited under,
    // whatever its file says.
    _conf.Id = _curLevel;
    if (level) return;
    if (LevelConfMgr::Exists(_curLevel)) _whyUnreadable = error;
    Save();
}

void LevelEditor::OnStart() {
    _title->SetText("关卡: " + std::to_string(_curLevel));
    _ballNumInput->SetWords(std::to_string(BallNum()));
    _ballNumInput->onEndEdit.Add({this, &LevelEditor::OnBallNumEdit});

    constexpr int Pages = 6, PageLevels = 150;
    for (int page = 0; page < Pages; page++) {
        const Ref<Node> button = Assets::Make(fields.ButtonPrefeb, _pageContent);
        button->SetSize({166, 60});
        // Both ends are inclusive: page 0 reads "1-150" and page 5 reads "751-900".
        button->GetBelow<Text>()->SetText(fmt::format("{}-{}", page * PageLevels + 1, (page + 1) * PageLevels));
        button->Get<Button>()->onClick.Add(
            {this, [page] { LogHelp::LogDebug(LogLabel::Editor, "OnPageClick: {}", page); }});
    }

    const std::vector<ModeInfo> modes = OfferedModes();
    std::vector<std::string> names;
    for (const ModeInfo& mode : modes) names.push_back(mode.editorName);
    _gameTypeDrop->SetOptions(names);
    const auto current = std::ranges::find(modes, _conf.gameMold, &ModeInfo::type);
    // A level whose mode isn't offered gets -1 instead of an index. The listener is added only
    // afterwards, so showing the stored mode can't come back as an edit and save the level.
    _gameTypeDrop->Select(current == modes.end() ? -1 : int(current - modes.begin()));
    // The list is captured by value because the local one is gone by the time a choice is made.
    _gameTypeDrop->onChange.Add({this, [this, modes](int index) { UpdateGameMold(modes[size_t(index)].type); }});
    _hardTypeDrop->Select(int(_conf.HardType));
    _hardTypeDrop->onChange.Add({this, [this](int index) { UpdateHardType(HardType(index)); }});
    // The win streak lives in Cache and not in the level, so changing it saves nothing.
    _winStreakDrop->Select(Cache.WinStreakNum);
    _winStreakDrop->onChange.Add({this, [](int index) { Cache.WinStreakNum = index; }});
    ShowDifficulty();
    ChangeSpriteBtnState();
}

// --- Changes

void LevelEditor::UpdateConf(const std::function<void(LevelConf&)>& change) {
    change(_conf);
    Save();
}

// An index past the last launcher ball is ignored: it neither grows the list nor saves.
void LevelEditor::UpdateBullet(size_t index, int id) {
    if (index >= BallNum()) return;
    _conf.BallList[index] = id;
    Save();
}

void LevelEditor::UpdateChess(const EditedBoard& board) {
    board.WriteTo(_conf);
    Save();
}

void LevelEditor::UpdateGameMold(GameType type) {
    LogHelp::LogDebug(LogLabel::Editor, "gameMold = {}", InfoOf(type).name);
    // The new mode has to be in _conf before the board is written into it. UpdateChess also does
    // the saving for this method.
    _conf.gameMold = type;
    UpdateChess(ChessEditor::Instance->Board());  // flower levels have a colour list per flower
    ChessEditor::Instance->Show();
}

void LevelEditor::UpdateHardType(HardType type) {
    // Indexed by the enum's value, so the order must match HardType, and a new difficulty needs a
    // name here. The drop-down's index is cast to the same enum, so its options must keep that
    // order too.
    constexpr const char* Names[] = {"Normal", "Hard", "SuperHard"};
    LogHelp::LogDebug(LogLabel::Editor, "UpdateHardType = {}", Names[size_t(type)]);
    _conf.HardType = type;
    ShowDifficulty();
    Save();
}

// Rebuilds the list from scratch and brings it to exactly SpriteBallCount entries: three ids give
// three kinds followed by seven None.
void LevelEditor::SpriteIdToType() {
    _conf.SpriteBallTypes.clear();
    for (const int id : _conf.SpriteBallsId) _conf.SpriteBallTypes.push_back(BallConfMgr::Instance().GetBallType(id));
    _conf.SpriteBallTypes.resize(SpriteBallCount, BubbleType::None);
}

void LevelEditor::OnBallNumEdit(const std::string& text) {
    int count = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), count);
    // The whole text must be one number. "12a" stops before the end and an empty text is an error,
    // so neither changes the level.
    if (error != std::errc() || end != text.data() + text.size()) {
        LogHelp::LogDebug(LogLabel::Editor, "Strings not numbers");
    } else {
        // Larger counts are capped, so 1500 becomes 999.
        _conf.UpdateBulletNum(std::min(count, MaxBalls));
        Save();
        onBallCount();
    }
    // Runs on both paths: rejected text is replaced by the current count, and a capped number
    // shows what was really stored.
    _ballNumInput->SetWords(std::to_string(BallNum()));
}

// The result tells only about the local side: false if saving is refused or the file can't be
// written. Replace relies on it to decide between reloading and rolling back.
bool LevelEditor::Save() {
    if (!_whyUnreadable.empty()) {
        Refuse("The level is left as it is. " + _whyUnreadable);
        return false;
    }
    LogHelp::LogDebug(LogLabel::Editor, "Save");
    // The level list reads difficulty and skills from this cache and not from the file once they
    // are cached, so they must be kept in step here.
    LevelEditorMgr::Instance().SetCurlevelHard(_curLevel, _conf.HardType);
    LevelEditorMgr::Instance().SetCurlevelSkill(_curLevel, int(_conf.BaseSkill) != 0);
    // A local copy of an unchanged level would hide the other A/B group's level and later changes in content/levels.
    const auto packaged = LevelEditorMgr::LoadPackaged(_curLevel);
    bool isSaved = true;
    if (packaged && SavedText(*packaged, _curLevel) == SavedText(_conf, _curLevel)) {
        std::error_code ignored;
        // The overload with an error code doesn't throw, so a file that can't be removed doesn't
        // interrupt the save.
        std::filesystem::remove(LevelConfMgr::GetDefaultPath(std::to_string(_curLevel)), ignored);
    } else if (!LevelConfMgr::SavePresistentFile(_curLevel, _conf)) {
        isSaved = false;
        Refuse(fmt::format("Level {} could not be saved.", _curLevel));
    }
    // Posted even if the local file could not be written, and in full even if the level equals the
    // packaged one.
    FileServer::Post(std::to_string(_curLevel), PrintJson(WriteRecord(_conf)));
    return isSaved;
}

// --- Panels

void LevelEditor::ShowPanel(const Ref<Node>& panel) {
    // With, say, 4 of 10 fairy targets set, a click on another panel leads to the fairy panel and
    // its warning. The fairy panel itself is exempt, because ShowWarning opens it through this
    // method and would otherwise call itself without end.
    if (panel != _spriteView.Get() && !IsAllowToClose()) return ShowWarning();
    panel->SetOn(true);  // first, so that a closing panel sees that the palette has a new owner
    for (const Part<Node>* other :
         {&_editorPanel, &_skillView, &_ballPoolView, &_buttonLinkView, &_spriteView, &_revertPanel}) {
        if (other->Get() != panel) (*other)->SetOn(false);
    }
}

// The link and revert panels are left out, so they don't count as owners of the palette.
bool LevelEditor::HasPanelWithPalette() const {
    return _editorPanel->IsOn() || _skillView->IsOn() || _ballPoolView->IsOn() || _spriteView->IsOn();
}

bool LevelEditor::IsAllowToClose() const {
    return _conf.SpriteBallsId.empty() || _conf.SpriteBallsId.size() == SpriteBallCount;
}

void LevelEditor::ShowWarning() {
    ShowSpriteView();
    // The tip is part of the fairy panel, so the panel is opened first. It goes off again when the
    // fairy balls change.
    _spriteTips->SetOn(true);
}

void LevelEditor::ChangeSpriteBtnState() {
    const size_t count = _conf.SpriteBallsId.size();
    _spriteCon->fields.color = count ? Color{1, 0, 0} : Color{0, 0, 0};
    // Three states: no balls is the default, 1 to 9 is unfinished, and 10 or more is configured.
    // The colour only tells none from some, so an unfinished list is as red as a complete one.
    _spriteCon->SetText(count == 0 ? "默认" : count < SpriteBallCount ? "未配置完" : "已配置");
}

void LevelEditor::ShowDifficulty() {
    _hardTypeDrop->node->Get<Image>()->fields.color = DifficultyColor(_conf.HardType);
}

void LevelEditor::ShowNotice(const std::string& text) {
    _noticeText->SetText(text);
    _notice->SetOn(true);
}

void LevelEditor::Refuse(const std::string& reason) {
    LogHelp::LogError(LogLabel::Editor, "{}", reason);
    ShowNotice(reason);
}

// --- Copy, paste and restore

void LevelEditor::Replace(const std::shared_ptr<LevelConf>& level) {
    // Kept for the rollback, since the reason may be cleared before it is known whether saving
    // works. With a null level it stays set, so an unreadable file is not overwritten by an empty
    // level: Save refuses and _conf is put back.
    const std::string whyUnreadable = _whyUnreadable;
    if (level) _whyUnreadable.clear();  // a whole level repairs the damaged file
    const LevelConf before = std::exchange(_conf, level ? *level : LevelConf());
    // A pasted or restored level may bring the number of its source.
    _conf.Id = _curLevel;
    // Reloading the scene makes the board and all panels read the new level. It must wait for a
    // successful save, because the new scene loads the level from storage again.
    if (Save()) return LoadingMgr::LoadLevelEditor();
    _conf = before;  // which the board still shows
    _whyUnreadable = whyUnreadable;
}

void LevelEditor::CopyLevelData() {
    // Only the number is stored. The content is read when pasting, so edits made to the source in
    // between are pasted too.
    StoredSettings().Set(CopiedKey, _curLevel);
    LogHelp::LogDebug(LogLabel::Editor, "CopyLevelData!!!");
}

void LevelEditor::PasteLevelData() {
    // If nothing was copied, the default equals the current level and the next line ends the
    // paste.
    const int source = StoredSettings().Int(CopiedKey, _curLevel);
    if (source == _curLevel) return;
    std::string error;
    const auto level = LevelEditorMgr::Load(source, &error);
    // A source that exists but can't be read is refused. One that doesn't exist passes on as null
    // and empties the current level.
    if (!level && LevelConfMgr::Exists(source)) return Refuse("Nothing is pasted. " + error);
    Replace(level);
    if (level) LogHelp::LogDebug(LogLabel::Editor, "PasteLevelData!!!");
}

void LevelEditor::RestoreLevelData() {
    // Reads the packaged file directly, past any local edits. If there is none, Replace gets null
    // and makes the level empty.
    const auto level = LevelConfMgr::LoadAABFile(_curLevel, false);
    Replace(level);
    if (level) LogHelp::LogDebug(LogLabel::Editor, "RestoreLevelData!!!");
}

void LevelEditor::RestoreLevelB() {
    // Unlike the first version, a missing second version changes nothing.
    if (const auto level = LevelConfMgr::LoadAABFile(_curLevel, true)) Replace(level);
}

void LevelEditor::RestoreFromServer(bool isServer, const std::string& path) {
    const auto take = [this](const HttpResponse& response) {
        // A transport error is preferred as the reason. Without one, the status is named, which
        // matters only if the response isn't good.
        std::string error = response.error.empty() ? fmt::format("Status {}", response.status) : response.error;
        std::shared_ptr<LevelConf> level;
        if (response.IsGood()) {
            error = "The server's answer is no level.";  // any other JSON object would load as an empty level
            if (ParseJson(response.body).Has("ChessList"))
                level = LevelConfMgr::ReadText(response.body, "the answer", &error);
        }
        // The current level is left untouched unless the answer was read as a whole level.
        if (!level) return Refuse("Nothing is restored. " + error);
        Replace(level);
        LogHelp::LogDebug(LogLabel::Editor, "Restore From Server!!!");
    };
    // The answer arrives later through the callback. A false result means that no request was
    // made, so the notice is shown here.
    if (!FileServer::Get(path, _curLevel, isServer, {this, take}))
        ShowNotice("There is no file server to restore from.");
}

void LevelEditor::ReturnPage() {
    LoadingMgr::LoadEditorPage();
}
