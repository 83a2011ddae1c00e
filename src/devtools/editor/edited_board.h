// Data model of a board in the level editor: alternating lines of 11 and 10 cells. ChessEditor displays it.
#pragma once
#include <cstddef>
#include <vector>

#include "devtools/editor/button_links.h"

struct EditedCell {
    std::vector<int> Ids;  // as in level files: the ball (0 if absent), then its elements, innermost first
    int GiftPoolId = 0;    // index of the pool that its gift ball draws from

    bool Empty() const { return Ids.empty() || Ids[0] < 1; }
    bool Has(int id) const;
    bool IsInButtonBall() const;  // whether it holds a linkable button
    // Replaces whatever is on the same layer. Returns false for an unknown id, or if `needsBall` and the cell has no
    // ball to mount an element on.
    bool AddBubbleElement(int id, bool needsBall);
    void RemoveElement(int id);  // removing the ball also removes its elements
    void RemoveOuter();          // removes the outermost element, or the ball if it has no elements
    void RemoveAllElement();     // keeps the ball
    void ClearElement() { *this = {}; }
};

// Ids of brushes that aren't balls, and of balls that are special to the editor.
enum BrushId { ButtonLinkId = -3, StripId = -2, NoBrushId = -1, EraserId = 0, FlowerId = 28, GiftBallId = 83 };

class EditedBoard {
public:
    static constexpr int MinLines = 10, LongLine = 11, PairCells = 21;
    using Line = std::vector<EditedCell>;

    EditedBoard() { Fill(); }
    explicit EditedBoard(const LevelConf& level);
    // Writes the cells, colours, links and the gift balls' pool assignments.
    void WriteTo(LevelConf& level) const;

    const std::vector<Line>& Lines() const { return _lines; }
    bool Empty() const;
    EditedCell& At(int line, int column) { return _lines[size_t(line)][size_t(column)]; }
    static int IndexOf(int line, int column) { return line / 2 * PairCells + line % 2 * LongLine + column; }
    static int GetLineByIndex(int index) { return index / PairCells * 2 + (index % PairCells >= LongLine); }
    static int GetBubbleIndexInLine(int index) { return index % PairCells % LongLine; }

    void AddPair(int line);  // inserts two lines before `line`
    void SubPair(int line);  // removes `line` and the next one
    void PushLine(int count, bool withFlowers);
    void TrimLines();    // removes the empty lines at the end, down to MinLines
    void InitFlowers();  // replaces the board with an empty one that has three flowers
    static bool EndsFlower(int line) { return (line + 1) % FlowerLines == 0; }
    void ForgetPool(int pool);  // after deleting a pool: its gifts move to pool 0, higher indexes shift down

    ButtonLinks links;

private:
    static constexpr int FlowerLines = 14;
    void Fill(int lines = MinLines);
    void SetFlowerOnline(int line);
    static int GetLineNum(const std::vector<BubbleConf>& cells);
    void InitOneBubble(const BubbleConf& cell, int pool);

    std::vector<Line> _lines;
};

const char* WhyNotPlayable(const LevelConf& level);  // null if it is playable

// Undo history of a board.
class BoardHistory {
public:
    void SaveLastChess(const EditedBoard& board);  // an empty board is not recorded
    bool Undo(EditedBoard& board);                 // false if there is no earlier state
    void ForgetPool(int pool);

private:
    static constexpr size_t MaxStates = 5;
    std::vector<EditedBoard> _backup;  // the last entry is the current state
};
