// The level editor's board view: its lines of cells, undo, preview and play test.
#pragma once
#include "devtools/editor/edited_board.h"
#include "engine/scene/part.h"

class ChessEditor final : public Component {
public:
    static inline Ref<ChessEditor> Instance;
    void OnCreate() override { Instance = this; }
    void OnStart() override;

    EditedBoard& Board() { return _board; }
    void SaveConf();  // call after changing the board: records an undo step, saves and refreshes
    void Show();
    void ForgetPool(int pool);  // renumbers the gifts, also in the undo history
    void ScrollTo(float y);
    bool HasFlowers() const;

    // Operations of the buttons around the board.
    void ResetPubble();  // undo
    void PushLine();
    void PopLine();
    void FlowerInit();      // in flower mode, replaces the board with an empty three-flower board
    void ClickWatchBall();  // enters the preview: half size, without editing controls
    void ExitPreview();
    void ScreenShot();
    void ClickPlayGame();

private:
    void InitAllBubble(const LevelConf& level);
    void AddLine();  // appends a line widget
    void SubLine(int index);
    void ResetIndex();  // binds each line widget to the line at its position
    void AddPair(int start);
    void SubPair(int start);

    Part<Node> _group{this, "Group"}, _previewBg{this, "PreviewBg"}, _meshBg{this, "MeshBg"};
    EditedBoard _board;
    BoardHistory _backup;
};
