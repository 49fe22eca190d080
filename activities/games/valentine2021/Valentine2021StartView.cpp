/*
 * Shows a running game and lets the player fill its orders. A timer calls ShowGame, which redraws
 * the time left and the orders or, once the end time is reached, stops the timer and opens the
 * result. Scores, orders and the end time are read afresh from the activity's ModelInfo; the view
 * itself keeps only the pieces laid on the bench and the ids of the orders shown last. Presses on
 * the bench change that selection, and OnClickCreate sends it whole. The answer only empties the
 * bench, while score and orders follow through TaskCompleted.
 */
#include "activities/games/valentine2021/Valentine2021StartView.h"

#include "activities/common/HeadSeats.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/valentine2021/Valentine2021Materials.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/controls/BarFill.h"

namespace Valentine2021 {

// ---- the game: orders ----

namespace {

using Order = Valentie2021Model::Valentine2021TaskModel;

// One row of the order list. It keeps its own copy of the order, so that ShowTimeLeft can move the
// bar on later ticks without the row being bound again.
class Valentine2021TaskCell : public UIItem {
public:
    void Binding(const Order& order) {
        mOrder = order;
        constexpr int32_t productTypes = 3;
        // A type outside 1 to 3 gets the nearest icon: 0 shows icon 1, and 5 shows icon 3.
        mTaskIcon->SetSprite(SpriteCollectionManager::GetSprite(
            Format("Valentine2021_task_icon{0}", std::clamp(order.ProductType, 1, productTypes))));
        mProductCount->SetText(Format("x{0}", order.ProductNum));
        mScore->SetText(ScoreText(order.Score));
        // The nodes go by place and the costs by kind, so KindAt translates. A kind missing from
        // Cost hides its node, and the count below it needs no new text.
        for (size_t i = 0; i < mCosts.size(); ++i) {
            const auto cost = order.Cost.find(KindAt(i));
            const bool isAsked = cost != order.Cost.end();
            mCosts[i]->SetActive(isAsked);
            if (isAsked) mCounts[i]->SetText(std::to_string(cost->second));
        }
        ShowTimeLeft();
    }

    void ShowTimeLeft() {
        const double left = static_cast<double>(mOrder.EndTimeStamp) - TimeHelper::GetWorldTimestampInSec();
        // Shares under 20/158, about 0.127, are raised to that, so the bar stops shrinking shortly
        // before the order ends.
        mProgress->SetValue(
            static_cast<float>(std::max(leastShare, BarFill::Share(left, static_cast<double>(mOrder.MaxTime())))));
    }

    void FadeIn() {
        constexpr double fadeSeconds = 0.25;
        Tween::Value<float>(this, 0, 1, fadeSeconds, {this, [this](float alpha) { mFade->SetAlpha(alpha); }});
    }

private:
    static constexpr double leastShare = 20.0 / 158;  // the bar is 158 wide, and never below 20

    void OnBind(Binder& node) override {
        node("TaskIcon", mTaskIcon);
        node("Texts/TaskNum", mProductCount)("Texts/lblScore", mScore)("Texts/mProgress", mProgress);
        node("Cailiao_{0}", mCosts, MaterialKinds)("Cailiao_{0}/Count", mCounts, MaterialKinds)("", mFade);
    }

    Order mOrder;
    Ref<AdvancedImage> mTaskIcon;
    Ref<StyledText> mProductCount, mScore;
    Ref<Slider> mProgress;
    std::vector<Ref<Node>> mCosts;
    std::vector<Ref<StyledText>> mCounts;
    Ref<AlphaGroup> mFade;
};

// A game's result. Closing it leads back to the factory, unless the event has ended with the game.
class Valentine2021TaskCompleteView : public UIAlertBody {
public:
    Valentine2021TaskCompleteView() : mActivity(GetActivity<ActivityValentine2021>()) {}

    void SetData(const Valentie2021Model::Valentine2021TitleModel& game) {
        ShowMaterials(mChocolates, game.Used);
        mScoreCount->SetText(ScoreText(game.Score));
    }

private:
    void OnBind(Binder& node) override {
        node("Top/lblChocolate{0}", mChocolates, MaterialKinds)("mScoreCount", mScoreCount);
        node("Bottom/mBtnOk", [this] { CloseAlert(); });
    }
    void OnDestroy() override {
        UIAlertBody::OnDestroy();
        // Done on destruction and not in the button's handler, so that closing the alert in
        // another way asks for the new state as well. Without a page, or once the event can't be
        // shown, nothing is sent.
        if (mActivity->Page() && mActivity->CanShow()) mActivity->SendValentineCommand();
    }

    const Ref<ActivityValentine2021> mActivity;
    std::vector<Ref<StyledText>> mChocolates;
    Ref<StyledText> mScoreCount;
};

}  // namespace

// ---- the game: the bench ----

// One kind of material: a press adds a piece, and those that lie there can be taken off again.
class Valentine2021Material : public UIItem {
public:
    Callback<int32_t> OnAdd;  // 1 or -1

    // At a count of 0 the plate is hidden, and with it the cancel button that lies on it, so a
    // piece can only be taken off where one lies.
    void Binding(EnumValentineMaterialType kind, int32_t count) {
        mPicture->SetSprite(
            SpriteCollectionManager::GetSprite(Format("valentine2021_material{0}", static_cast<int32_t>(kind))));
        mPlate->SetActive(count > 0);
        mCount->SetText(std::to_string(count));
    }

private:
    void OnBind(Binder& node) override {
        node("cailiao", mPicture, [this] { OnAdd(1); })("panzi", mPlate)("panzi/num", mCount);
        node("panzi/cancel", [this] { OnAdd(-1); });
    }

    Ref<AdvancedImage> mPicture;
    Ref<Node> mPlate;
    Ref<StyledText> mCount;
};

Valentine2021StartView::Valentine2021StartView() : mActivity(GetActivity<ActivityValentine2021>()) {}

void Valentine2021StartView::OnBind(Binder& node) {
    node("Top/lblChocolate{0}", mChocolates, MaterialKinds)("Top/lblScore", mScore)("lblLeftTime", mLeftText);
    node("mOrders", mOrders)("mNoOrder", mNoOrder)("HeadNode/mSeats", mSeats);
    node("CreateNode/Kind_{0}", mBench, MaterialKinds);
    node("HeadNode/Buttons/CreateBtn", &Valentine2021StartView::OnClickCreate);
    node("HeadNode/Buttons/BtnChat", [] {
        UIManager::BackToUIMain();
        Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance);
    });
}

void Valentine2021StartView::OnInitializeComponent() {
    constexpr double tickSeconds = 0.33;
    mActivity->TaskCompleted.Subscribe({this, &Valentine2021StartView::OnTaskCompleted}).AddTo(Disposables());
    mSeats->ShowSeats(TeamSize, mActivity->ModelInfo.TeamModel.Seats());
    // Each kind gets an entry, even at 0. RefreshMaterialsView walks the map and not the bench, so
    // a kind without an entry would never be drawn, and it would be absent from what is sent.
    for (size_t i = 0; i < mBench.size(); ++i) {
        mSelectedMaterials[KindAt(i)] = 0;
        mBench[i]->OnAdd = {this, [this, kind = KindAt(i)](int32_t change) { AddMaterial(kind, change); }};
    }
    RefreshTitleView();
    RefreshMaterialsView();
    // The timer must be running before ShowGame is called. If the game is already over, ShowGame
    // disposes mTicks; a timer started after that would open the result a second time. The direct
    // call also spares the player an empty first third of a second.
    mTicks = Timer::Every(tickSeconds, {this, &Valentine2021StartView::ShowGame});
    ShowGame();
}

void Valentine2021StartView::RefreshTitleView() {
    ShowMaterials(mChocolates, mActivity->ModelInfo.TitleModel.Used);
    mScore->SetText(ScoreText(mActivity->ModelInfo.TitleModel.Score));
}

// Runs on each tick and once at the start. The time is taken from the end time anew and not
// counted down, so late or lost ticks add no error.
void Valentine2021StartView::ShowGame() {
    const Valentie2021Model::Valentine2021TitleModel& game = mActivity->ModelInfo.TitleModel;
    const int64_t left = game.EndTime - TimeHelper::GetWorldTimestampInSec();
    if (left <= 0) {
        // Stopped before the alert opens, or each further tick would open another one.
        mTicks.Dispose();
        return OpenAlert<Valentine2021TaskCompleteView>()->SetData(game);
    }
    mLeftText->SetText(Lang::GetString(Lang::TimeLeft, TimeSpec::SecondsToTimeString(static_cast<int32_t>(left))));
    ShowOrders();
}

// Rebuilds the rows only if the set of valid order ids has changed, and otherwise just moves the
// bars. If {4, 5} was shown and {5, 6} is valid now, both rows are bound again but only 6 fades
// in.
void Valentine2021StartView::ShowOrders() {
    std::vector<Order> open;
    std::set<int32_t> ids;
    for (const Order& order : mActivity->ModelInfo.TaskModels) {
        if (!order.IsValid()) continue;
        open.push_back(order);
        ids.insert(order.Id);
    }
    mNoOrder->SetActive(open.empty());
    // An empty optional equals no set, not even an empty one. So the first look always goes on to
    // ShowRows, and ShowOrderTimes is reached only when mShownOrders has a value.
    if (mShownOrders == ids) return ShowOrderTimes();
    const auto before = std::exchange(mShownOrders, ids);
    // The earlier ids are captured as a copy, since mShownOrders already holds the new ones. At
    // the first look there are none, and the rows appear without fading.
    ShowRows<Valentine2021TaskCell>(mOrders, open, [before](Valentine2021TaskCell& row, const Order& order) {
        row.Binding(order);
        if (before && !before->contains(order.Id)) row.FadeIn();
    });
}

void Valentine2021StartView::ShowOrderTimes() {
    // Only the number of ids matters here, as each cell knows its own order. A place without a row
    // is passed over.
    for (int32_t i = 0; i < std::ssize(*mShownOrders); ++i)
        if (const auto row = RowAt<Valentine2021TaskCell>(mOrders, i)) row->ShowTimeLeft();
}

// The toast looks the id up among all TaskModels, not just the valid ones. An unknown id gives no
// toast, but score and orders are still redrawn.
void Valentine2021StartView::OnTaskCompleted(int32_t id) {
    // Also if its time has just run out here.
    if (std::ranges::count(mActivity->ModelInfo.TaskModels, id, &Order::Id)) ToastOf("Valentine2021_create_complete");
    RefreshTitleView();
    ShowOrders();
}

void Valentine2021StartView::RefreshMaterialsView() {
    // PlaceOf has to be the reverse of the KindAt used when the bench was set up; otherwise a
    // count would show up on another kind's plate.
    for (const auto& [kind, count] : mSelectedMaterials) mBench[PlaceOf(kind)]->Binding(kind, count);
}

void Valentine2021StartView::AddMaterial(EnumValentineMaterialType kind, int32_t change) {
    int32_t& pieces = mSelectedMaterials[kind];
    // Taking a piece from 0 leaves 0, so no negative count can reach the request.
    pieces = std::max(pieces + change, 0);
    RefreshMaterialsView();
}

// A refused selection stays on the bench, where the player can correct it.
void Valentine2021StartView::OnClickCreate() {
    const auto onAnswer = [this](bool isRight) {
        if (!isRight) return ToastOf("Valentine2021_create_failed");
        // The counts are set to 0 and the entries kept. With an emptied map RefreshMaterialsView
        // would visit nothing, and the plates would go on showing the old pieces.
        for (auto& [kind, count] : mSelectedMaterials) count = 0;
        RefreshMaterialsView();
    };
    mActivity->SendSubmitMaterials(mSelectedMaterials, {this, onAnswer});
}

}  // namespace Valentine2021
