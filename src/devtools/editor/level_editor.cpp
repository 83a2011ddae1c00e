#include "devtools/editor/level_editor.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "board/ball_config.h"
#include "core/log_help.h"
#include "devtools/editor/chess_editor.h"
#include "devtools/editor/level_editor_mgr.h"
#include "devtools/file_server.h"
#include "engine/graphics/image.h"
#include "engine/graphics/painter.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "foundation/level_conf_mgr.h"
#include "level/game_data_mgr.h"
#include "scenes/game_loader.h"
#include "scenes/loading_mgr.h"

namespace {

constexpr const char* CopiedKey = "LoadLevel";
constexpr std::array GameTypes = {GameType::SavePet, GameType::Upwards, GameType::ChaseBoss, GameType::RotateMap};
constexpr int MostBalls = 999;

}  // namespace

void LevelEditor::OnCreate() {
    Instance = this;
    if (Cache.LastSceneName == "Game") GameLoader::Instance().Release();
    Cache.LastSceneName = "LevelEditor";
    Cache.CurScene = SceneType::LevelEditor;
    Cache.IsPlayTest = false;
    Cache.EscEnable = true;
    BallConfMgr::Instance().Init();
    _curLevel = LevelEditorMgr::Instance().GetCurLevel();
    const auto level = LevelEditorMgr::Load(_curLevel);
    conf = level ? *level : LevelConf();
    conf.Id = _curLevel;
    board = EditedBoard(conf);
    _backup.Save(board);
    if (!level) Save();
}

void LevelEditor::OnStart() {
    _title->SetText("关卡: " + std::to_string(_curLevel));
    _ballNumInput->SetWords(std::to_string(conf.BallList.size()));
    _ballNumInput->onEndEdit.Add({this, &LevelEditor::OnBallNumEdit});

    const auto mode = std::ranges::find(GameTypes, conf.gameMold);
    _gameTypeDrop->SetPlace(mode == GameTypes.end() ? -1 : int(mode - GameTypes.begin()));
    _gameTypeDrop->onChange.Add({this, [this](int place) {
                                     conf.gameMold = GameTypes[size_t(place)];
                                     Save();
                                     ChessEditor::Instance->Show();
                                 }});
    _hardTypeDrop->SetPlace(int(conf.HardType));
    _hardTypeDrop->onChange.Add({this, [this](int place) {
                                     conf.HardType = HardType(place);
                                     Save();
                                     ShowDifficulty();
                                 }});
    _winStreakDrop->SetPlace(Cache.WinStreakNum);
    _winStreakDrop->onChange.Add({this, [](int place) { Cache.WinStreakNum = place; }});
    ShowDifficulty();
    ChangeSpriteBtnState();
}

void LevelEditor::ShowDifficulty() {
    Image& ground = *_hardTypeDrop->node->Get<Image>();
    ground.fields.color = DifficultyColor(conf.HardType);
}

void LevelEditor::ChangeSpriteBtnState() {
    const size_t count = conf.SpriteBallsId.size();
    if (count) _spriteCon->fields.color = Color{1, 0, 0};
    _spriteCon->SetText(count == 0 ? "默认" : count < SpriteBallCount ? "未配置完" : "已配置");
}

bool LevelEditor::IsSpriteListRight() const {
    return conf.SpriteBallsId.empty() || conf.SpriteBallsId.size() == SpriteBallCount;
}

void LevelEditor::OnBallNumEdit(const std::string& words) {
    int count = 0;
    const auto [end, error] = std::from_chars(words.data(), words.data() + words.size(), count);
    if (error != std::errc() || end != words.data() + words.size()) {
        LogHelp::LogDebug(LogLabel::Editor, "Strings not numbers");
    } else {
        conf.UpdateBulletNum(std::min(count, MostBalls));
        Save();
        onBallCount();
    }
    _ballNumInput->SetWords(std::to_string(conf.BallList.size()));
}

// --- Saving

void LevelEditor::Save() {
    board.WriteTo(conf);
    LevelEditorMgr::Instance().SetMarks(_curLevel, conf);
    if (!LevelConfMgr::SavePresistentFile(_curLevel, conf)) {
        LogHelp::LogError(LogLabel::Editor, "level {} could not be saved", _curLevel);
    }
    FileServer::Post(std::to_string(_curLevel), PrintJson(WriteRecord(conf)));
}

void LevelEditor::SaveBoard() {
    board.links.EndDraw();
    _backup.Save(board);
    Save();
    ChessEditor::Instance->Show();
}

void LevelEditor::ResetPubble() {
    if (!_backup.Undo(board)) return;
    Save();
    ChessEditor::Instance->Show();
}

void LevelEditor::FlowerInit() {
    if (conf.gameMold != GameType::RotateMap) return;
    board.InitFlowers();
    SaveBoard();
}

// --- Another level in its place

void LevelEditor::Replace(std::shared_ptr<LevelConf> level) {
    conf = level ? *level : LevelConf();
    conf.Id = _curLevel;
    board = EditedBoard(conf);
    Save();
    LoadingMgr::LoadLevelEditor();  // opens anew, with everything as the level has it
}

void LevelEditor::CopyLevel() {
    StoredSettings().Set(CopiedKey, _curLevel);
}

void LevelEditor::PasteLevel() {
    const int source = StoredSettings().Int(CopiedKey, _curLevel);
    if (source != _curLevel) Replace(LevelEditorMgr::Load(source));
}

void LevelEditor::RestoreLevel(bool secondSet) {
    const auto level = LevelConfMgr::LoadAABFile(_curLevel, secondSet);
    if (level || !secondSet) Replace(level);
}

void LevelEditor::RestoreFromServer(bool isRemote, const std::string& folder) {
    const auto take = [this](const HttpAnswer& answer) {
        std::string error = answer.error.empty() ? std::to_string(answer.status) : answer.error;
        const auto level =
            answer.IsGood() ? LevelConfMgr::ReadText(answer.body, "the server's level", &error) : nullptr;
        level ? Replace(level) : LogHelp::LogError(LogLabel::Editor, "level {} is not restored: {}", _curLevel, error);
    };
    if (!FileServer::Get(folder, _curLevel, isRemote, {this, take})) {
        LogHelp::LogWarning(LogLabel::Editor, "there is no file server to restore from");
    }
}

// --- To look at it, to play it, to leave it

void LevelEditor::ClickWatchBall() {
    node->Find("Panel")->SetOn(false);
    node->Find("Preview")->SetOn(true);
    ChessEditor::Instance->SetPreview(true);
}

void LevelEditor::ExitPreview() {
    node->Find("Panel")->SetOn(true);
    node->Find("Preview")->SetOn(false);
    ChessEditor::Instance->SetPreview(false);
}

void LevelEditor::ScreenShot() {
    const std::string file = LevelConfMgr::GetDefaultPath(std::to_string(_curLevel)) + ".png";
    const Ref<Node> buttons = node->Find("Preview");
    buttons->SetOn(false);
    const bool isSaved = Painter::SavePicture(file);
    buttons->SetOn(true);
    LogHelp::LogWarning(LogLabel::Editor, "{} is {}", file, isSaved ? "saved" : "not saved");
}

void LevelEditor::ClickPlayGame() {
    if (!IsSpriteListRight()) {
        node->Find("Panel/SpritePanel")->SetOn(true);
        return node->Find("Panel/SpritePanel/Tips")->SetOn(true);
    }
    GameDataMgr& run = GameDataMgr::Instance();
    Cache.IsPlayTest = run.ReadyGame(_curLevel);
    run.IsReady = false;  // it costs and pays nothing
    if (Cache.IsPlayTest) LoadingMgr::LoadGame();
}

void LevelEditor::ReturnPage() {
    LoadingMgr::LoadEditorPage();
}

namespace {

const Registered<LevelEditor> LevelEditorClass("LevelEditor");
const Operation<LevelEditor> Operations[] = {
    {"CopyLevel", &LevelEditor::CopyLevel},           {"PasteLevel", &LevelEditor::PasteLevel},
    {"ResetPubble", &LevelEditor::ResetPubble},       {"FlowerInit", &LevelEditor::FlowerInit},
    {"ClickWatchBall", &LevelEditor::ClickWatchBall}, {"ExitPreview", &LevelEditor::ExitPreview},
    {"ScreenShot", &LevelEditor::ScreenShot},         {"ClickPlayGame", &LevelEditor::ClickPlayGame},
    {"ReturnPage", &LevelEditor::ReturnPage}};

}  // namespace
