#include "devtools/editor/edited_board.h"

#include <algorithm>

#include "board/grid/convert_coord.h"
#include "board/pieces/ball_config.h"
#include "foundation/tables/game_modes.h"

namespace {

bool IsCell(int index) {
    return index >= 0 && index <= ConvertCoord::LastCell;
}

int LayerOf(int id) {
    return BallConfMgr::Instance().GetLayer(id);
}

bool IsEmptyLine(const EditedBoard::Line& line) {
    return std::ranges::all_of(line, &EditedCell::Empty);
}

void AddColor(std::vector<EColorType>& colors, EColorType color) {
    if (!std::ranges::count(colors, color)) colors.push_back(color);
}

void AddColors(std::vector<EColorType>& colors, const BubbleConf& cell) {
    const BallConfig* ball = BallConfMgr::Instance().GetBallConfig(cell.Ids[0]);
    if (!ball || ball->ColorType == EColorType::None) return;
    AddColor(colors, ball->ColorType);
    if (ball->ClassType == BubbleType::DoubleColorBall) AddColor(colors, EColorType(ball->Param()));
}

std::vector<EColorType> GetColors(const std::vector<BubbleConf>& cells) {
    std::vector<EColorType> colors;
    for (const BubbleConf& cell : cells) AddColors(colors, cell);
    return colors;
}

// Each flower uses the colours of the balls around it, down to a few lines below its centre.
std::vector<RotateTotolColor> GetRotateColor(const std::vector<BubbleConf>& cells) {
    constexpr int CellsBelow = 68;
    std::vector<int> ends;
    for (const BubbleConf& cell : cells) {
        if (cell.Ids[0] == FlowerId) ends.push_back(cell.Index + CellsBelow);
    }
    std::vector<RotateTotolColor> colors(ends.size());
    size_t flower = 0;
    for (const BubbleConf& cell : cells) {
        if (flower < ends.size() && cell.Index >= ends[flower]) flower++;
        if (flower == ends.size()) break;
        AddColors(colors[flower].ColorTypes, cell);
    }
    return colors;
}

}  // namespace

// --- A cell

bool EditedCell::Has(int id) const {
    return std::ranges::count(Ids, id) > 0;
}

bool EditedCell::IsInButtonBall() const {
    constexpr int First = 1038, Last = 1040;
    return std::ranges::any_of(Ids, [](int id) { return id >= First && id <= Last; });
}

bool EditedCell::AddBubbleElement(int id, bool needsBall) {
    if (!BallConfMgr::Instance().GetBallConfig(id)) return false;
    const int layer = LayerOf(id);
    if (layer > 0 && needsBall && Empty()) return false;
    if (Ids.empty()) Ids.push_back(0);
    const auto mounted = Ids.begin() + 1;
    if (layer == 0) {
        Ids[0] = id;
    } else if (const auto slot = std::find_if(mounted, Ids.end(), [&](int other) { return LayerOf(other) >= layer; });
               slot != Ids.end() && LayerOf(*slot) == layer) {
        *slot = id;
    } else {
        Ids.insert(slot, id);
    }
    return true;
}

void EditedCell::RemoveElement(int id) {
    if (Ids.empty() || Ids[0] == id) return ClearElement();
    std::erase(Ids, id);
    if (Ids.size() == 1 && Empty()) ClearElement();
}

void EditedCell::RemoveOuter() {
    if (!Ids.empty()) RemoveElement(Ids.back());
}

void EditedCell::RemoveAllElement() {
    if (Empty()) return ClearElement();
    Ids.erase(Ids.begin() + 1, Ids.end());
}

// --- The board

EditedBoard::EditedBoard(const LevelConf& level) {
    Fill(std::max(MinLines, GetLineNum(level.ChessList)));
    for (const BubbleConf& cell : level.ChessList) InitOneBubble(cell, level.GetGiftBallPoolId(cell.Index));
    links.chains = level.ButtonLinkConf;
}

int EditedBoard::GetLineNum(const std::vector<BubbleConf>& cells) {
    int lines = 0;
    for (const BubbleConf& cell : cells) {
        if (IsCell(cell.Index)) lines = std::max(lines, GetLineByIndex(cell.Index) + 1);
    }
    return lines;
}

void EditedBoard::InitOneBubble(const BubbleConf& cell, int pool) {
    if (!IsCell(cell.Index) || cell.Ids.empty()) return;
    EditedCell& edited = At(GetLineByIndex(cell.Index), GetBubbleIndexInLine(cell.Index)) = {cell.Ids, pool};
    edited.Ids.erase(std::remove(edited.Ids.begin() + 1, edited.Ids.end(), 0), edited.Ids.end());  // empty layers
}

bool EditedBoard::Empty() const {
    return std::ranges::all_of(_lines, IsEmptyLine);
}

void EditedBoard::TrimLines() {
    while (int(_lines.size()) > MinLines && IsEmptyLine(_lines.back())) _lines.pop_back();
}

void EditedBoard::Fill(int lines) {
    while (int(_lines.size()) < lines) _lines.emplace_back(size_t(LongLine) - _lines.size() % 2);
}

void EditedBoard::WriteTo(LevelConf& level) const {
    level.ChessList.clear();
    for (BallPoolConf& pool : level.GiftBallPools) pool.BallIds.clear();
    ButtonLinks left = links;
    for (int line = 0; line < int(_lines.size()); line++) {
        for (int column = 0; column < int(_lines[size_t(line)].size()); column++) {
            const EditedCell& cell = _lines[size_t(line)][size_t(column)];
            const int index = IndexOf(line, column);
            if (!cell.IsInButtonBall()) left.RemoveIndexInLinkDic(index);
            if (cell.Empty()) continue;
            level.ChessList.push_back({index, cell.Ids});
            const bool isGift = cell.Ids[0] == GiftBallId && size_t(cell.GiftPoolId) < level.GiftBallPools.size();
            if (isGift) level.GiftBallPools[size_t(cell.GiftPoolId)].BallIds.push_back(index);
        }
    }
    level.ButtonLinkConf = left.chains;
    level.TotolColors = GetColors(level.ChessList);
    if (level.gameMold == GameType::RotateMap) level.RotateColor = GetRotateColor(level.ChessList);
}

void EditedBoard::AddPair(int line) {
    const Line first(size_t(LongLine - line % 2)), second(size_t(LongLine - 1 + line % 2));
    _lines.insert(_lines.begin() + line, {first, second});
    links.MoveFrom(IndexOf(line, 0), PairCells);
}

void EditedBoard::SubPair(int line) {
    const auto first = _lines.begin() + line;
    _lines.erase(first, first + std::min(2, int(_lines.end() - first)));
    links.MoveFrom(IndexOf(line, 0), -PairCells);
    Fill();
}

void EditedBoard::PushLine(int count, bool withFlowers) {
    constexpr int FlowerLine = 6;
    for (; count > 0; count--) {
        const int line = int(_lines.size());
        Fill(line + 1);
        if (withFlowers && line % FlowerLines == FlowerLine) SetFlowerOnline(line);
    }
}

void EditedBoard::SetFlowerOnline(int line) {
    constexpr int Middle = 5;
    At(line, Middle).Ids = {FlowerId};
}

void EditedBoard::InitFlowers() {
    _lines.clear();
    links.ClearLink();
    PushLine(3 * FlowerLines, true);
}

void EditedBoard::ForgetPool(int pool) {
    for (Line& line : _lines) {
        for (EditedCell& cell : line) {
            if (cell.GiftPoolId == pool) cell.GiftPoolId = 0;
            if (cell.GiftPoolId > pool) cell.GiftPoolId--;
        }
    }
}

const char* WhyNotPlayable(const LevelConf& level) {
    if (!IsKnown(level.gameMold)) return "The level has an unknown mode. Choose another.";
    const auto isFlower = [](const BubbleConf& cell) { return !cell.Ids.empty() && cell.Ids[0] == FlowerId; };
    if (level.gameMold == GameType::RotateMap && std::ranges::none_of(level.ChessList, isFlower)) {
        return "A flower level needs a flower. Paint one, or press \"Flowers\".";
    }
    return level.ChessList.empty() ? "The board is empty." : nullptr;
}

// --- Undo

void BoardHistory::SaveLastChess(const EditedBoard& board) {
    if (board.Empty()) return;
    _backup.push_back(board);
    if (_backup.size() > MaxStates) _backup.erase(_backup.begin());
}

bool BoardHistory::Undo(EditedBoard& board) {
    if (_backup.size() < 2) return false;
    _backup.pop_back();
    board = _backup.back();
    board.TrimLines();
    return true;
}

void BoardHistory::ForgetPool(int pool) {
    for (EditedBoard& board : _backup) board.ForgetPool(pool);
}
