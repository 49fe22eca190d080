/*
 * Lays out the cards and leads him through a draw. Changed calls RefreshView, which rebuilds the
 * cells and then goes by the status: it offers the pack, deals, or leaves the cards open. Deal
 * runs a timed sequence that ends by making the cards selectable. A tap stores mSelectedId, the
 * confirm button sends the draw, and ShowResult opens the cards. If another draw is allowed, the
 * same button asks for new data, and the cycle starts again.
 */
#include "activities/draws/poker/ActivityPokerView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/draws/poker/ActivityPoker.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "engine/core/Random.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace Poker {

// A card with two sides, of which Turn shows one. It keeps its own copy of the data, so ShowResult
// can exchange the contents of two cells without moving them.
class ActivityPokerCell : public UIItem {
public:
    Callback<int32_t> OnSelected;

    const PokerCard& GetData() const { return mCard; }
    void SetData(const PokerCard& data, const std::string& festival) {
        mCard = data;
        mBack->SetHotImageId("ActivityPokerBack" + festival);
        mFace->SetHotImageId(Format("ActivityPoker_{0}{1}", data.Id, festival));
        constexpr float cardSide = 84;
        // A card may come without a reward. The item is then hidden, so that nothing of the cell's
        // former data stays visible.
        mItem->SetActive(data.Reward != nullptr);
        mItem->SetContextScaleSize({cardSide, cardSide});
        if (data.Reward) mItem->SetContext(data.Reward);
    }
    void Turn(bool open) {
        constexpr double secondsOfATurn = 0.2;
        mOpen->SetActive(open);
        mBack->SetActive(!open);
        // The sides are swapped at once. Growing from no width to full width makes the new side
        // seem to turn into view.
        mCardRoot->SetLocalScale({0, 1, 1});
        Tween::Scale(mCardRoot, Vector3::One, secondsOfATurn);
    }
    void SetSelected(bool isSelected) { mSelected->SetActive(isSelected); }
    void SetSelectable(bool isSelectable) { mSelectButton->SetActive(isSelectable); }

private:
    void OnBind(Binder& node) override {
        node("m_rootNode", mCardRoot)("m_rootNode/mOpen", mOpen)("m_rootNode/mOpen/m_sprPokerBG", mFace);
        node("m_rootNode/mOpen/m_nodeItem", mItem)("m_rootNode/HotImage", mBack)("m_sprSelect", mSelected);
        // The id is read at the press, so it is right even after SetData has given the cell
        // another card.
        node("m_selectBtn", mSelectButton, [this] { OnSelected(mCard.Id); });
    }

    Ref<Node> mCardRoot, mOpen, mSelected, mSelectButton;
    Ref<UIHotImage> mFace, mBack;
    Ref<ItemCardWithNumber> mItem;
    PokerCard mCard;
};

namespace {
constexpr double ActivityPokerCellAniTime = 0.1;  // seconds that a card takes to its place
}

ActivityPokerView::ActivityPokerView() : mActivity(GetActivity<ActivityPoker>()) {}

void ActivityPokerView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Stage/mPoster", mPoster)("m_nodeCard", mCardParent)("mLblTips2", mTip);
    // mBtnBuy is bound twice: here as the button that sells the pack, below as a plain node that
    // can be hidden.
    node("Bottom/mBtnComfirm", mConfirmButton, &ActivityPokerView::OnClickConfirm)("Bottom/mBtnBuy", mBuyButton);
    node("Bottom/mBtnBuy", mBuyPart);
}

void ActivityPokerView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    mBuyButton->SetUp(*mActivity);
    ShowButtons("", /*canBuy=*/false, 0);
    // Subscribed before the request is sent, so that its reply can't be missed.
    mActivity->Changed.Subscribe({this, &ActivityPokerView::RefreshView}).AddTo(Disposables());
    mActivity->SendGetInfoCmd();
}

// ---- how it stands ----

void ActivityPokerView::ShowButtons(const std::string& confirmText, bool canBuy, int32_t tip) {
    mConfirmButton->SetActive(!confirmText.empty());
    mConfirmButton->SetButtonText(confirmText);
    mBuyPart->SetActive(canBuy);
    mTip->SetText(tip ? Lang::GetString(tip) : "");
}

void ActivityPokerView::RefreshView() {
    // Comes first, as Deal takes its length from the number of new cells.
    RefreshCards();
    const PackOffer offer{.PackId = mActivity->ExchangeId};
    switch (mActivity->Status) {
        case EnumActivityPokerStatus::needBuy:
            ShowButtons("", offer.Pack() != nullptr, 164442);  // "Buy the pack, and pick a card for each draw..."
            mBuyButton->Show(offer);
            break;
        case EnumActivityPokerStatus::canLottery:
            ShowButtons(Lang::GetString("confirm"), /*canBuy=*/false, 164443);  // "Pick a card."
            // Leaves before the cards are opened below: the sequence does the turning here.
            return Deal();
        default: ShowButtons("", /*canBuy=*/false, 164470);  // "These were the cards. Come back for the next deal."
    }
    TurnAllCards(true);
}

void ActivityPokerView::RefreshCards() {
    // A dealing that ran on would turn, move and unlock the new cells at the wrong time, and a
    // pause that ran on would ask the server once more.
    if (mSequence) mSequence->Kill();
    mSelectedId = -1;
    for (const Ref<ActivityPokerCell>& card : mCards) DestoryItem(card);
    mCards.clear();
    for (const PokerCard& data : mActivity->Cards) {
        const Ref<ActivityPokerCell> card = AddSubitemToNode<ActivityPokerCell>(mCardParent);
        card->SetData(data, mActivity->Info.Festival);
        // The cell isn't in the list yet, so the list's size is its index.
        card->SetPosition(PositionOf(static_cast<int32_t>(mCards.size())));
        card->OnSelected = {this, &ActivityPokerView::OnClickCard};
        mCards.push_back(card);
    }
    // Deal lifts this after the shuffle. In the other states the cards are just looked at.
    AllowSelection(false);
}

// ---- a draw ----

// Rows of five, and a shorter last one in the middle.
Vector2 ActivityPokerView::PositionOf(int32_t index) const {
    constexpr int32_t perRow = 5;
    constexpr float width = 125, height = 160;
    const auto count = static_cast<int32_t>(mActivity->Cards.size());
    // With 7 cards there are (7 + 4) / 5 = 2 rows, and the last holds 2. Index 6 is in row 1, at x
    // = 125 * (1 - 0.5) = 62.5 and y = 160 * (0.5 - 1) = -80. Index 0 is at -250, 80. The whole
    // lies around 0, 0, where CollectCards piles the cards.
    const int32_t row = index / perRow, rows = (count + perRow - 1) / perRow;
    const int32_t inRow = std::min(count - row * perRow, perRow);
    return {width * (static_cast<float>(index % perRow) - static_cast<float>(inRow - 1) / 2),
            height * (static_cast<float>(rows - 1) / 2 - static_cast<float>(row))};
}

// He sees the cards for a while. Then they are turned over, collected and shuffled, and he may pick one.
void ActivityPokerView::Deal() {
    // That is 1.2 seconds to look and 0.2 to turn. The second must not be shorter than the tween
    // in Turn, or the cards would move off while still turning.
    constexpr double step = ActivityPokerCellAniTime, secondsToSee = 12 * step, secondsToTurn = 2 * step;
    mSequence = Tween::Sequence();
    mSequence->AppendInterval(secondsToSee)->AppendCallback({this, [this] { TurnAllCards(false); }});
    mSequence->AppendInterval(secondsToTurn)->AppendCallback({this, &ActivityPokerView::CollectCards});
    mSequence->AppendInterval(step)->AppendCallback({this, &ActivityPokerView::ShuffleCards});
    // The last of n cards sets off after n steps and travels for one more. Ten cards thus need 1.1
    // seconds before one may be picked.
    mSequence->AppendInterval(step * static_cast<double>(mCards.size() + 1));
    mSequence->AppendCallback({this, [this] { AllowSelection(true); }});
}

void ActivityPokerView::TurnAllCards(bool open) {
    for (const Ref<ActivityPokerCell>& card : mCards) card->Turn(open);
}

void ActivityPokerView::CollectCards() {
    for (const Ref<ActivityPokerCell>& card : mCards)
        Tween::MoveAnchored(card->Root(), {0, 0}, ActivityPokerCellAniTime);
}

void ActivityPokerView::ShuffleCards() {
    // Each place occurs once, so no two cards land on the same one. The order of mCards stays as
    // it was; from here on an index doesn't tell where a card lies.
    std::vector<int32_t> places;
    for (size_t i = 0; i < mCards.size(); ++i) places.push_back(static_cast<int32_t>(i));
    Random::Shuffle(places);
    for (size_t i = 0; i < mCards.size(); ++i)
        Tween::MoveAnchored(mCards[i]->Root(), PositionOf(places[i]), ActivityPokerCellAniTime)
            ->SetDelay(ActivityPokerCellAniTime * static_cast<double>(i + 1));
}

void ActivityPokerView::AllowSelection(bool isAllowed) {
    for (const Ref<ActivityPokerCell>& card : mCards) card->SetSelectable(isAllowed);
}

void ActivityPokerView::OnClickCard(int32_t id) {
    // Another tap moves the choice. Nothing is sent before he confirms.
    mSelectedId = id;
    for (const Ref<ActivityPokerCell>& card : mCards) card->SetSelected(card->GetData().Id == id);
}

void ActivityPokerView::OnClickConfirm() {
    // A second press while a request is open would send another draw.
    if (mActivity->RequestsUnderWay.Value() > 0) return;
    // Checked before the selection: the last pick is still stored, and would go straight into
    // another draw.
    if (mActivity->HasNext) return mActivity->SendGetInfoCmd();  // the button says "Next draw": new cards are dealt
    if (mSelectedId == -1) return ToastOf(164443);               // "Pick a card."
    mActivity->SendLotteryCmd({this, &ActivityPokerView::ShowResult});
}

// The card that was drawn lies where he has picked one.
void ActivityPokerView::ShowResult(int32_t drawnId) {
    const auto cardOf = [this](int32_t id) {
        return std::ranges::find_if(mCards, [id](const auto& card) { return card->GetData().Id == id; });
    };
    const auto drawn = cardOf(drawnId), picked = cardOf(mSelectedId);
    // Say he picked card 3 and the server drew 7: the cell he tapped now shows 7, and the cell of
    // 7 shows 3. The frame belongs to the cell, so it stays where he tapped. If either id isn't on
    // the table, nothing is exchanged.
    if (drawn != picked && drawn != mCards.end() && picked != mCards.end()) {
        // A copy, as GetData returns a reference to what the next line overwrites.
        const PokerCard data = (*drawn)->GetData();
        (*drawn)->SetData((*picked)->GetData(), mActivity->Info.Festival);
        (*picked)->SetData(data, mActivity->Info.Festival);
    }
    AllowSelection(false);
    // Only after the exchange, which happens while the cards still lie face down.
    TurnAllCards(true);
    if (mActivity->HasNext)  // "Next draw". The tip stays: "Pick a card."
        return ShowButtons(Lang::GetString(164471), /*canBuy=*/false, 164443);
    ShowButtons("", /*canBuy=*/false, 164470);  // "These were the cards. Come back for the next deal."
    // The page asks anew once he has seen the cards, as another pack may be for sale.
    constexpr double secondsToLook = 4;
    // Kept in mSequence, so that a refresh during the pause cancels this request.
    mSequence = Tween::Sequence();
    mSequence->AppendInterval(secondsToLook)->AppendCallback({this, [this] { mActivity->SendGetInfoCmd(); }});
}

}  // namespace Poker
