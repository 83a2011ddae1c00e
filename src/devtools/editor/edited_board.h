// A level's board while it is edited: lines of 11 and 10 cells by turns. Whoever shows it draws what stands here.
#pragma once
#include <cstddef>
#include <vector>

#include "devtools/editor/button_links.h"

struct EditedCell {
    std::vector<int> Ids;  // as in level files: the ball, 0 for none, then what is mounted on it from inside out
    int GiftPoolId = 0;    // the place of the pool from which its gift ball draws

    bool Empty() const { return Ids.empty() || Ids[0] < 1; }
    bool Has(int id) const;
    bool IsInButtonBall() const;  // something that can be linked
    // Takes the place of what is there on its layer. False for an unknown id, and without a ball where it needs one.
    bool AddBubbleElement(int id, bool needsBall);
    void RemoveElement(int id);  // with a ball goes all that is mounted on it
    void RemoveOuter();          // what was mounted last, in the end the ball
    void RemoveAllElement();     // the ball stays
    void ClearElement() { *this = {}; }
};

// Ids of brushes that aren't balls, and of balls that are special to the editor.
enum BrushId { ButtonLinkId = -3, StripId = -2, NoBrushId = -1, EraserId = 0, FlowerId = 28, GiftBallId = 83 };

class EditedBoard {
public:
    static constexpr int LeastLines = 10, LongLine = 11, PairCells = 21;
    using Line = std::vector<EditedCell>;

    EditedBoard() { Fill(); }
    explicit EditedBoard(const LevelConf& level);
    // Its cells, colours, links, and which gifts draw from its pools.
    void WriteTo(LevelConf& level) const;

    const std::vector<Line>& Lines() const { return _lines; }
    EditedCell& At(int line, int place) { return _lines[size_t(line)][size_t(place)]; }
    static int IndexOf(int line, int place) { return line / 2 * PairCells + line % 2 * LongLine + place; }
    static int GetLineByIndex(int index) { return index / PairCells * 2 + (index % PairCells >= LongLine); }
    static int GetBubbleIndexInLine(int index) { return index % PairCells % LongLine; }

    void AddPair(int line);  // two lines before it
    void SubPair(int line);  // this one and the next
    void PushLine(int count, bool withFlowers);
    void InitFlowers();  // an empty board for three flowers, instead of this one
    static bool EndsFlower(int line) { return (line + 1) % FlowerLines == 0; }
    void ForgetPool(int pool);  // its gifts draw from the first; later ones have moved up

    ButtonLinks links;

private:
    static constexpr int FlowerLines = 14;
    void Fill(int lines = LeastLines);
    static int GetLineNum(const std::vector<BubbleConf>& cells);
    void InitOneBubble(const BubbleConf& cell, int pool);

    std::vector<Line> _lines;
};

const char* ModeName(GameType mode);
const char* WhyNotPlayable(const LevelConf& level);  // null if it is

// The last states of a board.
class BoardHistory {
public:
    void SaveLastChess(const EditedBoard& board);
    bool Undo(EditedBoard& board);  // false: there is no earlier one

private:
    static constexpr size_t Most = 5;
    std::vector<EditedBoard> _backup;  // the last one is what is shown
};
