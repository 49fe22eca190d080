/*
 * Shows the event's page: tabs over a board of cards to turn, a trade panel and a list of exchange
 * rows. The views read their data from the activity, call its methods on taps and draw again when
 * one of its subjects fires. On the board, a tap opens a card, the end of the second card's turn
 * leads to Commit, and EndAttempt closes or removes the pair. mTurned ties these steps together:
 * it holds the places of the current attempt, and while two are in it further taps are ignored.
 */
#include "activities/games/herocards/HeroCardExchangeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/stores/MarketDialogs.h"
#include "activities/common/stores/PlayerMarketPanel.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/herocards/HeroCardExchange.h"
#include "engine/anim/Tween.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"

namespace CardExchange {

namespace {

// A card on the board, which he turns.
class HeroCardExchangeItem : public UIItem {
public:
    void Binding(const Ref<ItemPresenterInfo>& card, Callback<> onClick) {
        // A card can be bound again in the middle of a turn. The old sequence must go first, or
        // its later steps would flip or hide the card that is shown now.
        if (mTurning) mTurning->Kill();
        mOnClick = std::move(onClick);
        // This hides the picture inside the item, not the item itself, so an empty place still
        // counts and the places after it keep their index.
        mCard->SetActive(card != nullptr);
        // A turn that was cut short may have left the card narrow, and a vanished one has shrunk
        // to nothing.
        mCard->SetLocalScale(Vector3::One);
        if (card) mFront->SetHotImageId(card->Icon());
        ShowFace(false);
    }

    void Open(Callback<> whenDone) { Turn(/*isOpen=*/true, /*delaySeconds=*/0, std::move(whenDone)); }
    void Close() { Turn(/*isOpen=*/false, secondsToSee); }

    // Waits 0.7 s, then shrinks for 0.667 s, so the card is gone about 1.37 s after the call.
    void Vanish() {
        constexpr double vanishSeconds = 0.667;
        BeginTurning(secondsToSee);
        mTurning->Append(Tween::Scale(mCard, Vector3{}, vanishSeconds));
        mTurning->AppendCallback({this, [this] { mCard->SetActive(false); }});
    }

private:
    void OnBind(Binder& node) override {
        // The tap looks up mOnClick when it happens, so Binding can change the action without
        // wiring the node again.
        node("mImgRoot", mCard, [this] { mOnClick(); });
        node("mImgRoot/mBack", mBack)("mImgRoot/mFront", mFront);
    }
    void BeginTurning(double delaySeconds) {
        // One sequence at a time may scale the card. A new turn replaces a running or waiting one:
        // a card tapped during its wait to close stays open.
        if (mTurning) mTurning->Kill();
        mTurning = Tween::Sequence();
        mTurning->AppendInterval(delaySeconds);
    }
    void Turn(bool isOpen, double delaySeconds, Callback<> whenDone = nullptr) {
        // The card narrows to width 0, changes its face while it can't be seen, and widens again.
        // Opening thus takes 0.333 s, and closing ends 1.033 s after the call, with the wait of
        // 0.7 s.
        constexpr double secondsOfAHalfTurn = 0.333 / 2;
        BeginTurning(delaySeconds);
        mTurning->Append(Tween::Scale(mCard, {0, 1, 1}, secondsOfAHalfTurn));
        mTurning->AppendCallback({this, [this, isOpen] { ShowFace(isOpen); }});
        mTurning->Append(Tween::Scale(mCard, Vector3::One, secondsOfAHalfTurn));
        mTurning->AppendCallback(std::move(whenDone));
    }
    void ShowFace(bool isOpen) {
        mBack->SetActive(!isOpen);
        mFront->SetActive(isOpen);
    }

    static constexpr double secondsToSee = 0.7;  // he looks at the pair before its cards close or vanish

    Ref<Node> mCard, mBack;
    Ref<UIHotImage> mFront;
    Ref<TweenSequence> mTurning;
    Callback<> mOnClick;
};

}  // namespace

class HeroCardExchangeCardView : public UIItem {
    void OnBind(Binder& node) override {
        node("Line/mLblCountDown", mTimeLeft)("Table/mCardMatrixRoot", mCardParent)("Table/mNoCard", mNoCard);
        node("Table/mFaceDown", mFaceDown)("Table/mNoCard/mCheer", mCheer);
        node("Line/mLblTip", mGamesLeft)("Bottom/mBtnGo", mStartButton, [this] { OnClickGo(/*isBuy=*/false); });
        node("Bottom/mBtnBuy", mBuyButton, [this] { OnClickGo(/*isBuy=*/true); });
        node("Bottom/mPackage", [this] {
            // "Your Cards"
            NewYearSelectScreenView::Open(Lang::GetString(166291), mActivity->PackageData, /*needCount=*/true);
        });
    }

    void OnInitializeComponent() override {
        // Subscribed before the request goes out, so that its answer finds a listener. Until then
        // the board shows what the activity already holds.
        mActivity->BoardChanged.Subscribe({this, &HeroCardExchangeCardView::RefreshContent}).AddTo(Disposables());
        RefreshContent();
        mActivity->GetMainViewData();
    }

    void RefreshContent() {
        const auto bind = [this](HeroCardExchangeItem& item, int32_t card, int index) {
            item.Binding(mActivity->Card(card), {this, [this, index] { OnClickCard(index); }});
        };
        // The places belong to the old board, and Binding turns the cards face down, so an attempt
        // that was under way is dropped.
        mTurned.clear();
        mCards = ShowItems<HeroCardExchangeItem>(mCardParent, mActivity->ViewModel.CardMatrix, bind);
        ShowTimeLeft();
        ShowEmptyTable();
        RefreshBtns();
    }

    void ShowTimeLeft() {
        const HeroCardExchangeViewModel& game = mActivity->ViewModel;
        if (!game.IsInGame()) return mTimeLeft->SetText("");
        const auto onOver = [this] {
            RefreshBtns();  // also when the server doesn't answer
            // Nothing is requested when the game's end doesn't come before that of the event.
            if (ComesBeforeEnd(mActivity->ViewModel.EndTime, mActivity->Info.EndTime)) mActivity->GetMainViewData();
        };
        mTimeLeft->Pattern = Lang::GetString("countdown_text") + " {0}";
        mTimeLeft->Write = &TimeHelper::GetTimeStringBySeconds;
        mTimeLeft->Until(game.EndTime, {this, onOver});
    }

    // Three cases: with cards on the table the text is hidden; without cards in a running game he
    // has found them all and is cheered; without cards or a game, face-down cards invite him to
    // begin. mCheer lies inside mNoCard, so it stays hidden while there are cards, even though it
    // is switched on for the whole game.
    void ShowEmptyTable() {
        const HeroCardExchangeViewModel& game = mActivity->ViewModel;
        mNoCard->SetActive(!game.HasCards());
        mFaceDown->SetActive(!game.HasCards() && !game.IsInGame());
        mCheer->SetActive(game.IsInGame());
        mNoCard->SetText(Lang::GetString(game.IsInGame() ? "hero_card_all_found" : "hero_card_begin"));
    }

    // One of the two buttons is shown: the free start while free games are left, otherwise the one
    // for gold. Neither can be pressed during a game. The count follows the same choice: 1 free
    // game left of 2 gives "1/2".
    void RefreshBtns() {
        const HeroCardExchangeViewModel& game = mActivity->ViewModel;
        const bool isFree = mActivity->HasFreeGame(), isWaiting = !game.IsInGame();
        mStartButton->SetActive(isFree);
        mStartButton->SetInteractable(isWaiting);
        mBuyButton->SetActive(!isFree);
        mBuyButton->SetInteractable(isWaiting && game.CurPayTimes > 0);
        mBuyButton->SetSpriteName("ui_gold");
        mBuyButton->SetNumberText(std::to_string(game.GoldCost));
        const std::string left = isFree ? Format("{0}/{1}", game.CurFreeTimes, game.MaxFreeTimes)
                                        : Format("{0}/{1}", game.CurPayTimes, game.MaxPayTimes);
        // "Free games left: {0}", "Left: {0}"
        mGamesLeft->SetText(Lang::GetString(isFree ? "ertongjie04" : "163325", left));
    }

    void OnClickGo(bool isBuy) {
        const HeroCardExchangeViewModel& game = mActivity->ViewModel;
        if (game.IsInGame()) return ToastOf(Lang::WaitAMoment);
        if (game.CurFreeTimes <= 0 && game.CurPayTimes <= 0)
            // "You have no tries left."
            return void(UIManager::CreateConfirmAlert(Lang::GetString("rts_personal_boss_nocount")));
        if (!isBuy) return mActivity->Start(/*isBuy=*/false);
        if (!HasGoldOrOffersShop(game.GoldCost)) return;
        // The callback is tied to the activity and not to this view, so the answer to the dialog
        // doesn't depend on the page.
        const auto start = [activity = mActivity.Raw()] { activity->Start(/*isBuy=*/true); };
        // "Start a game for {0:N0} gold?"
        UIManager::CreateConfirmAlert(Lang::GetString(166293, game.GoldCost), {mActivity, start});
    }

    void OnClickCard(int32_t place) {
        const HeroCardExchangeViewModel& game = mActivity->ViewModel;
        if (!game.IsInGame() || mTurned.size() > 1) return;
        // The same place twice would make a pair of one card with itself, and an empty place has
        // nothing to turn.
        if (std::ranges::count(mTurned, place) > 0 || !mActivity->Card(game.CardMatrix[place])) return;
        mTurned.push_back(place);
        // The place is noted first, so the size tells which card this is: the first gets no
        // callback, the second calls Commit when its turn has ended.
        mCards[place]->Open(mTurned.size() > 1 ? Callback<>(this, &HeroCardExchangeCardView::Commit) : nullptr);
    }

    void Commit() {
        if (mTurned.size() != 2) return;  // a smaller board has come, without the card that was still turning
        const std::vector<int32_t>& board = mActivity->ViewModel.CardMatrix;
        // An unequal pair is settled here, without a request.
        if (board[mTurned[0]] != board[mTurned[1]]) return EndAttempt();
        // EndAttempt has to run after a failure too, since two places left in mTurned would block
        // the board.
        mActivity->Commit(mTurned[0], mTurned[1], {this, &HeroCardExchangeCardView::EndAttempt});
    }

    // Turns the cards that are still on the board face down.
    void EndAttempt() {
        // The list is emptied at once, so he can begin the next attempt while these cards still
        // wait to close.
        for (const int32_t place : std::exchange(mTurned, {})) {
            // The board decides, not the outcome of the request: after a refusal both cards are
            // still on it and close, after a success they have left it and vanish.
            const bool isOnBoard = mActivity->Card(mActivity->ViewModel.CardMatrix[place]) != nullptr;
            if (isOnBoard)
                mCards[place]->Close();
            else
                mCards[place]->Vanish();
        }
        // The last pair may just have gone, which calls for the cheer.
        ShowEmptyTable();
    }

    const Ref<HeroCardExchange> mActivity = GetActivity<HeroCardExchange>();
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mCardParent, mFaceDown, mCheer;
    Ref<StyledText> mNoCard, mGamesLeft;
    Ref<StyledButton> mStartButton;
    Ref<IconNumberButton> mBuyButton;
    RefList<HeroCardExchangeItem> mCards;
    std::vector<int32_t> mTurned;  // places, while he tries a pair
};

HeroCardExchangeView::HeroCardExchangeView() : mActivity(GetActivity<HeroCardExchange>()) {}

void HeroCardExchangeView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mContent1", mCardView)("mContent2", mTradeView);
    node("mContent3", mOffers);
}

void HeroCardExchangeView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "Find Pairs", "Trade", "Rewards"
    mTabs->InitTabs({Lang::GetString(166289), Lang::GetString(166295), Lang::GetString(162599)});
    mTabs->onTabChanged.AddListener({this, &HeroCardExchangeView::OnTabChanged});
    mActivity->RedPointChanged.Subscribe({this, &HeroCardExchangeView::RefreshRedPoint}).AddTo(Disposables());
    mActivity->ExchangeChanged.Subscribe({this, &HeroCardExchangeView::ShowExchange}).AddTo(Disposables());
    mActivity->GetExchangeData();
    RefreshRedPoint();
}

void HeroCardExchangeView::OnTabChanged(int32_t index) {
    mCardView->SetActive(index == GameTab);
    mTradeView->SetActive(index == TradeTab);
    mOffers->SetActive(index == RewardsTab);
    // It opens at the page that he saw last, also after he has left the event.
    if (index == TradeTab && !std::exchange(mHasTrade, true))
        mTradeView->Show(mActivity->Market, mActivity->Market->Asked.Page);
    // The selected tab shows no dot, so the dots depend on the selection and must follow each
    // change.
    RefreshRedPoint();
}

// Also runs after a refused reminder: binding the rows again brings them back to what the model
// holds.
void HeroCardExchangeView::ShowExchange() {
    ShowRows<ExchangeRow>(mOffers, mActivity->ExchangeModels, [this](ExchangeRow& row, const auto& rule) {
        // The callbacks hold the rule itself and not its index, so they still mean the same offer
        // if the list is replaced.
        row.Binding(rule, {mActivity, [activity = mActivity.Raw(), rule] { activity->ExchangeItem(rule); }},
                    {mActivity, [activity = mActivity.Raw(), rule] { activity->NotifyItem(rule); }});
    });
}

void HeroCardExchangeView::RefreshRedPoint() {
    const int32_t selected = mTabs->SelectedIndex();
    mTabs->SetRedPoint(GameTab, selected != GameTab && mActivity->HasFreeGame());
    mTabs->SetRedPoint(RewardsTab, selected != RewardsTab && mActivity->HasExchange());
}

}  // namespace CardExchange
