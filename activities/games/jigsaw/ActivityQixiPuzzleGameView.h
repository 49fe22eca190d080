#pragma once
// The jigsaw itself. He picks a picture, and then, piece by piece, one of the tray and its place on the board. A wrong
// place shuffles the pieces that he sees in the tray.

#include "ui/core/UIObject.h"

class UICenterTableViewCtrl;
struct PointerEvent;

namespace Jigsaw {

class ActivityQixiPuzzle;

std::string WriteTime(int64_t seconds);  // 01:02:03

class ActivityQixiPuzzleGameView : public UIItem {
public:
    ActivityQixiPuzzleGameView();

    bool IsPlaying() const { return mIsPlaying; }

private:
    static constexpr int32_t Side = 6, TOTAL_PIECE_COUNT = Side * Side;

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    // ---- the choice ----
    void RefreshView();
    void ShowPuzzle(int32_t picture);
    void AskToStart();
    // ---- the game ----
    void StartGame(int32_t picture);
    void CountSecond();
    void ShowTray();
    void ScrollTray(float step);
    void OnClickPiece(int32_t piece);
    void OnClickPuzzle(PointerEvent* event);
    int32_t PlaceAt(const Vector2& point) const;
    void ShufflePiecesInView();
    void PlacePiece(int32_t piece);
    void EndGame();
    std::string PieceName(int32_t piece) const;

    const Ref<ActivityQixiPuzzle> mActivity;
    Ref<Node> mReadyPart, mGamePart, mBoard, mHint, mLeftButton, mRightButton;
    Ref<StyledText> mRecordTime, mCount, mGameTime;
    Ref<StyledButton> mStartButton;
    Ref<UICenterTableViewCtrl> mPictures;
    Ref<UIHotImage> mGamePuzzle;
    Ref<TableView> mPieces;
    SerialDisposable mClock;
    std::vector<int32_t> mTray;   // the pieces still to be placed, from the left
    int32_t mPicture = -1;        // from 0; -1 until the first data
    int32_t mSelectedPiece = -1;  // from 0, row by row; -1: none
    int32_t mPlayedSeconds = 0;   // -1 at the start, as the first second is free
    bool mIsPlaying = false;
};

}  // namespace Jigsaw
