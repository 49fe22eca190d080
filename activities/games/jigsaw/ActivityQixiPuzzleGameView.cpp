/*
 * Lets the player choose a picture and then put its pieces on the board. The same view shows
 * either the choice or the game, depending on mIsPlaying. A confirmed start goes to the activity,
 * and its callback deals a shuffled tray; a tap on a piece selects it, and a tap on the board
 * tries to place it. mTray holds the pieces not yet placed, so an empty tray ends the game. After
 * a change to the tray or the selection, ShowTray has to run to bring the rows up to date.
 */
#include "activities/games/jigsaw/ActivityQixiPuzzleGameView.h"

#include <numeric>

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "activities/games/jigsaw/ActivityQixiPuzzle.h"
#include "engine/core/Random.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "net/NetSystem.h"
#include "ui/ViewParts.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/effects/ImageExtension.h"
#include "ui/lists/UICenterTableViewCtrl.h"

namespace Jigsaw {

namespace {

// A picture to choose from.
class ActivityQixiPuzzleGameCell : public UIItem {
public:
    void Binding(const std::string& picture) { mPuzzle->SetHotImageId(picture); }

private:
    void OnBind(Binder& node) override { node("mPuzzle", mPuzzle); }

    Ref<UIHotImage> mPuzzle;
};

// A piece of the puzzle, in the tray or on the board.
class ActivityQixiPuzzlePieceItem : public UIItem {
public:
    Callback<> OnPress;
    void SetPicture(const std::string& picture) { mPiece->SetHotImageId(picture); }
    void SetLit(bool isLit) { mLight->SetActive(isLit); }

private:
    void OnBind(Binder& node) override {
        // OnPress is looked up at the tap and not at binding, so the callback that ShowTray sets
        // later is the one that runs.
        node("mPiece", mPiece)("mLight", mLight)("mTouch", [this] { OnPress(); });
    }

    Ref<UIHotImage> mPiece;
    Ref<Node> mLight;
};

}  // namespace

// 3725 seconds give "01:02:05".
std::string WriteTime(int64_t seconds) {
    return Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

ActivityQixiPuzzleGameView::ActivityQixiPuzzleGameView() : mActivity(GetActivity<ActivityQixiPuzzle>()) {}

void ActivityQixiPuzzleGameView::OnBind(Binder& node) {
    constexpr float trayStep = 0.1f;  // of the way from its first piece to its last
    // Steps from the picture now shown. The table then reports its new index to ShowPuzzle, which
    // updates mPicture, so the arrows don't set it themselves.
    const auto turnPages = [this](int32_t pages) { mPictures->CenterTableView()->SetCurIndex(mPicture + pages); };
    node("mReadyNode", mReadyPart)("mReadyNode/mRecordTime", mRecordTime)("mReadyNode/Row/mPuzzleNode", mPictures);
    node("mReadyNode/Row/mLeftArrow", mLeftButton, [turnPages] { turnPages(-1); });
    node("mReadyNode/Row/mRightArrow", mRightButton, [turnPages] { turnPages(1); });
    node("mReadyNode/mCount", mCount)("mReadyNode/mStartBtn", mStartButton, &ActivityQixiPuzzleGameView::AskToStart);
    node("mGameNode", mGamePart)("mGameNode/Heading/mGameTime", mGameTime)("mGameNode/Heading/mHint", mHint);
    node("mGameNode/Board/mGamePuzzle", mGamePuzzle);
    node("mGameNode/Board/mGamePuzzleNode", mBoard)("mGameNode/Tray/mPieceList", mPieces);
    node("mGameNode/Tray/mPieceLeft", [this] { ScrollTray(-trayStep); });
    node("mGameNode/Tray/mPieceRight", [this] { ScrollTray(trayStep); });
}

void ActivityQixiPuzzleGameView::OnInitializeComponent() {
    std::vector<std::string> pictures;
    for (int32_t picture = 1; picture <= ActivityQixiPuzzle::Pictures; ++picture)
        pictures.push_back(mActivity->Info.GetString(Format("qixi_post_{0}", picture)));
    mPictures->BindingComponents();
    ShowRows<ActivityQixiPuzzleGameCell>(mPictures->CenterTableView(), pictures);
    mPictures->CenterTableView()->AddCurIndexChangeActionOut({this, &ActivityQixiPuzzleGameView::ShowPuzzle});
    UGUIEvents::GetPointer(mGamePuzzle->GetNode())->onClick = {this, &ActivityQixiPuzzleGameView::OnClickPuzzle};
    mActivity->PanelChanged.Subscribe({this, &ActivityQixiPuzzleGameView::RefreshView}).AddTo(Disposables());
    // The whole picture lies grey under the board as a guide for the pieces.
    ImageExtension::SetGrayForUI(mGamePuzzle, true);
}

// ---- the choice ----

void ActivityQixiPuzzleGameView::RefreshView() {
    const int32_t left = mActivity->TotalCount - mActivity->UsedCount;
    mReadyPart->SetActive(!mIsPlaying);
    mGamePart->SetActive(mIsPlaying);
    mCount->SetText(Format(mActivity->Info.GetLangString("7x_3"), left));  // "Games left: {0}"
    mStartButton->SetInteractable(left > 0);
    // A negative mPicture means that none has been chosen yet: then the first unsolved one is
    // offered. Later replies keep his choice and only refresh its record.
    if (mPicture < 0) mPictures->CenterTableView()->SetInitIndex(mActivity->FirstWithoutRecord());
    ShowPuzzle(mPicture < 0 ? mActivity->FirstWithoutRecord() : mPicture);
}

void ActivityQixiPuzzleGameView::ShowPuzzle(int32_t picture) {
    const int32_t record = mActivity->GetRecordTime(picture);
    mPicture = picture;
    mRecordTime->SetText(record < 1 ? Lang::GetString("brick_tower_10")  // "Not done yet"
                                    : Format(mActivity->Info.GetLangString("7x_4"), WriteTime(record)));  // "Time: {0}"
    // The left arrow is hidden at the first picture and the right one at the last, so turnPages
    // stays within the pictures.
    mLeftButton->SetActive(picture > 0);
    mRightButton->SetActive(picture + 1 < ActivityQixiPuzzle::Pictures);
}

void ActivityQixiPuzzleGameView::AskToStart() {
    const auto start = [this] {
        if (mIsPlaying) return;  // an earlier start was answered late, while he read the question
        // The picture is copied when he confirms, since he may turn to another one before the
        // answer comes.
        mActivity->CmdStartPuzzle(mPicture, {this, [this, picture = mPicture] { StartGame(picture); }});
    };
    // "Time runs from the first moment, and a game that you leave is..."
    if (mActivity->HasRedPoint_Game())
        UIManager::CreateConfirmAlert(mActivity->Info.GetLangString("7x_13"), {this, start});
}

// ---- the game ----

// The answer may be late: by then he has left, turned to another picture or begun another game. Until he has placed a
// piece, the last answer counts, as the server keeps one game.
void ActivityQixiPuzzleGameView::StartGame(int32_t picture) {
    // A running game is dealt anew only while its tray is still full; one placed piece is enough
    // to keep it.
    if (!IsVisible() || (mIsPlaying && std::ssize(mTray) < TOTAL_PIECE_COUNT)) return;
    // Turns back to the picture that was started before any name is built, because the names below
    // come from mPicture.
    mPictures->CenterTableView()->SetCurIndex(picture);
    mIsPlaying = true;
    mSelectedPiece = -1;
    // The first tick raises this to 0, so after 10 ticks the clock shows 9 seconds.
    mPlayedSeconds = -1;
    mTray.resize(TOTAL_PIECE_COUNT);
    // Numbers the pieces from 0, and the shuffle changes only their order. A number still tells
    // where the piece belongs on the board.
    std::iota(mTray.begin(), mTray.end(), 0);
    Random::Shuffle(mTray);
    // Clears the pieces that an earlier game left on the board.
    RemoveSubitemsFromNode(mBoard);
    mGamePuzzle->SetHotImageId(mActivity->Info.GetString(Format("qixi_post_{0}", mPicture + 1)));
    mGameTime->SetText(Format(mActivity->Info.GetLangString("7x_4"), WriteTime(0)));  // "Time: {0}"
    mClock = Timer::Every(1, {this, &ActivityQixiPuzzleGameView::CountSecond});
    GuardRunningGame(*mActivity, /*isRunning=*/true);
    RefreshView();
    ShowTray();
    mPieces->ResetScroll();
}

// The first second is free. This clock is only for him: his result is the time that the server sends.
void ActivityQixiPuzzleGameView::CountSecond() {
    ++mPlayedSeconds;
    mGameTime->SetText(Format(mActivity->Info.GetLangString("7x_4"), WriteTime(mPlayedSeconds)));  // "Time: {0}"
}

// Picture 0 and piece 35 are read from "qixi_piece_1_36", as the keys count from 1.
std::string ActivityQixiPuzzleGameView::PieceName(int32_t piece) const {
    return mActivity->Info.GetString(Format("qixi_piece_{0}_{1}", mPicture + 1, piece + 1));
}

void ActivityQixiPuzzleGameView::ShowTray() {
    // The hint stays until the first piece is placed.
    mHint->SetActive(std::ssize(mTray) == TOTAL_PIECE_COUNT);
    ShowRows<ActivityQixiPuzzlePieceItem>(mPieces, mTray, [this](ActivityQixiPuzzlePieceItem& item, int32_t piece) {
        item.SetPicture(PieceName(piece));
        item.SetLit(piece == mSelectedPiece);
        item.OnPress = {this, [this, piece] { OnClickPiece(piece); }};
    });
}

void ActivityQixiPuzzleGameView::ScrollTray(float step) {
    // Clamped to the ends of the tray: from 0.95, a step of 0.1 stops at 1.
    mPieces->SetNormalizedPosition({std::clamp(mPieces->NormalizedPosition().x + step, 0.0f, 1.0f), 0});
}

void ActivityQixiPuzzleGameView::OnClickPiece(int32_t piece) {
    mSelectedPiece = piece;
    ShowTray();
}

void ActivityQixiPuzzleGameView::OnClickPuzzle(PointerEvent* event) {
    Vector2 point;
    // Without a selected piece a tap on the board does nothing, so it can't shuffle the tray by
    // accident.
    if (mSelectedPiece < 0 || !event || !Canvas::LocalPoint(mBoard, event->Position, point)) return;
    // The selection is used up whether the try succeeds or not; for the next one he has to pick a
    // piece again.
    const int32_t piece = std::exchange(mSelectedPiece, -1);
    // A tap beside the board gives -1, which matches no piece, and so counts as a wrong try.
    if (piece == PlaceAt(point))
        PlacePiece(piece);
    else
        ShufflePiecesInView();
    ShowTray();
}

// The places are numbered like their pieces. -1: beside the board, as on its very edge.
int32_t ActivityQixiPuzzleGameView::PlaceAt(const Vector2& point) const {
    const Vector2 size = mBoard->Size();
    // The point is measured from the centre of the board, so adding 0.5 makes the range 0 to 1.
    // floor matters to the left of it: a plain cast would turn -0.3 into 0 and accept the tap as
    // column 0.
    const auto column = static_cast<int32_t>(std::floor((point.x / size.x + 0.5f) * Side));
    // Rows count from the top while y grows upwards, hence the flip. With a Side of 6 and a board
    // of 600 by 600, the point (150, -50) gives column 4 and row 5 - 2 = 3, so place 22.
    const auto row = Side - 1 - static_cast<int32_t>(std::floor((point.y / size.y + 0.5f) * Side));
    const bool isOnBoard = column >= 0 && column < Side && row >= 0 && row < Side;
    return isOnBoard ? row * Side + column : -1;
}

// Shuffles the pieces in view among themselves.
void ActivityQixiPuzzleGameView::ShufflePiecesInView() {
    std::vector<int32_t> places, pieces;
    for (int32_t place = 0; place < std::ssize(mTray); ++place) {
        // Places without a row on the screen are skipped, so the pieces outside the view keep
        // their order.
        if (!RowAt<ActivityQixiPuzzlePieceItem>(mPieces, place)) continue;
        places.push_back(place);
        pieces.push_back(mTray[place]);
    }
    Random::Shuffle(pieces);
    // Each piece goes back to one of the collected places, so none is lost or doubled: 8, 20, 1
    // may become 20, 1, 8.
    for (size_t i = 0; i < places.size(); ++i) mTray[places[i]] = pieces[i];
}

void ActivityQixiPuzzleGameView::PlacePiece(int32_t piece) {
    constexpr double secondsLit = 1;
    const Vector2 slot = mBoard->Size() / Side;
    const Ref<ActivityQixiPuzzlePieceItem> item = AddSubitemToNode<ActivityQixiPuzzlePieceItem>(mBoard);
    // The reverse of PlaceAt: with a Side of 6 and slots of 100, piece 22 has column 4 and row 3,
    // which gives (150, -50), the centre of its place.
    const auto centreOf = [](int32_t index) { return static_cast<float>(index) + 0.5f - Side / 2.0f; };
    item->SetPosition({centreOf(piece % Side) * slot.x, -centreOf(piece / Side) * slot.y});
    item->SetPicture(PieceName(piece));
    item->SetLit(true);
    // The timer belongs to the piece, so it ends with it if the board is cleared within that
    // second. The raw pointer keeps the lambda from holding its own piece alive.
    Timer::After(secondsLit, {item, [item = item.Raw()] { item->SetLit(false); }}).AddTo(item->Disposables());
    // Erased before the report, whose "i" then counts this piece too: with 36 pieces, the first
    // one is sent as 1.
    std::erase(mTray, piece);
    // The server records how fast he plays.
    Systems().Net()->SendClientDebugCommand(
        {{"ActivityQixiPuzzleGame_PlacePiece", Format("pi:{0} i:{1}; t:{2}", mPicture, TOTAL_PIECE_COUNT - mTray.size(),
                                                      TimeHelper::GetWorldTimestampInMilliSec())}});
    if (mTray.empty()) EndGame();
}

void ActivityQixiPuzzleGameView::EndGame() {
    // The finished picture stays in view until the request has ended, as mIsPlaying changes only
    // here.
    const auto onOver = [this] {
        mIsPlaying = false;
        RefreshView();
    };
    mClock.Dispose();
    GuardRunningGame(*mActivity, /*isRunning=*/false);
    // A game that ends before the first tick still has -1 seconds, which is sent as 0.
    mActivity->CmdEndPuzzle(mPicture, std::max(mPlayedSeconds, 0), {this, onOver});
}

}  // namespace Jigsaw
