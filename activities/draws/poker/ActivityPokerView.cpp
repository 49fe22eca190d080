#include "activities/draws/poker/ActivityPokerView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/draws/poker/ActivityPoker.h"
#include "activities/framework/ActivitySystem.h"
#include "engine/core/Random.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace Poker {

class ActivityPokerCell : public UIItem {
public:
    Callback<int32_t> OnSelected;

    const PokerCard& GetData() const { return mData; }
    void SetData(const PokerCard& data, const std::string& festival) {
        mData = data;
        mBack->SetHotImageId("ActivityPokerBack" + festival);
        mFace->SetHotImageId(Format("ActivityPoker_{0}{1}", data.Id, festival));
        mItem->SetActive(data.Reward != nullptr);
        mItem->SetContextScaleSize({84, 84});
        if (data.Reward) mItem->SetContext(data.Reward);
    }
    void Turn(bool open) {
        constexpr double seconds = 0.2;
        mOpen->SetActive(open);
        mBack->SetActive(!open);
        mRootNode->SetLocalScale({0, 1, 1});
        Tween::Scale(mRootNode, Vector3::One, seconds);
    }
    void SetSelected(bool isSelected) { mSprSelect->SetActive(isSelected); }
    void SetSelectable(bool isSelectable) { mSelectBtn->SetActive(isSelectable); }

private:
    void OnBind(Binder& node) override {
        node("m_rootNode", mRootNode)("m_rootNode/mOpen", mOpen)("m_rootNode/mOpen/m_sprPokerBG", mFace);
        node("m_rootNode/mOpen/m_nodeItem", mItem)("m_rootNode/HotImage", mBack)("m_sprSelect", mSprSelect);
        node("m_selectBtn", mSelectBtn, [this] { OnSelected(mData.Id); });
    }

    Ref<Node> mRootNode, mOpen, mSprSelect, mSelectBtn;
    Ref<UIHotImage> mFace, mBack;
    Ref<ItemCardWithNumber> mItem;
    PokerCard mData;
};

namespace {
constexpr double ActivityPokerCellAniTime = 0.1;
}

ActivityPokerView::ActivityPokerView() : mActivity(GetActivity<ActivityPoker>()) {}

void ActivityPokerView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mPoster", mPoster)("m_nodeCard", mNodeCard)("mLblTips2", mLblTips);
    node("Bottom/mBtnComfirm", mBtnConfirm, &ActivityPokerView::OnClickConfirm)("Bottom/mBtnBuy", mBtnBuy);
    node("Bottom/mBtnBuy", mBuyNode);
}

void ActivityPokerView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    if (!mActivity->Info.DisplayPoster.empty()) mPoster->SetHotImageId(mActivity->Info.DisplayPoster);
    mBtnBuy->SetUp(*mActivity);
    ShowButtons("", /*canBuy=*/false, 0);
    mActivity->Changed.Subscribe({this, &ActivityPokerView::RefreshView}).AddTo(Disposables());
    mActivity->SendGetInfoCmd();
}

// ---- how it stands ----

void ActivityPokerView::ShowButtons(const std::string& confirm, bool canBuy, int32_t tip) {
    mBtnConfirm->SetActive(!confirm.empty());
    mBtnConfirm->SetButtonText(confirm);
    mBuyNode->SetActive(canBuy);
    mLblTips->SetText(tip ? Lang::GetString(tip) : "");
}

void ActivityPokerView::RefreshView() {
    RefreshCards();
    const PackOffer offer{.PackId = mActivity->ExchangeId};
    switch (mActivity->Status) {
        case EnumActivityPokerStatus::needBuy:
            ShowButtons("", offer.Pack() != nullptr, 164442);  // "Buy the pack, and pick a card for each draw..."
            mBtnBuy->Show(offer);
            break;
        case EnumActivityPokerStatus::canLottery:
            ShowButtons(Lang::GetString("confirm"), /*canBuy=*/false, 164443);  // "Pick a card."
            return Deal();
        default: ShowButtons("", /*canBuy=*/false, 164470);  // "These were the cards. Come back for the next deal."
    }
    TurnAllCards(true);
}

void ActivityPokerView::RefreshCards() {
    if (mDealing) mDealing->Kill();
    mSelectedId = -1;
    for (const Ref<ActivityPokerCell>& card : mAllCard) DestoryItem(card);
    mAllCard.clear();
    for (const PokerCard& data : mActivity->Cards) {
        const Ref<ActivityPokerCell> card = AddSubitemToNode<ActivityPokerCell>(mNodeCard);
        card->SetData(data, mActivity->Info.Festival);
        card->SetPosition(PositionOf(static_cast<int32_t>(mAllCard.size())));
        card->OnSelected = {this, &ActivityPokerView::OnClickCard};
        mAllCard.push_back(card);
    }
    AllowSelection(false);
}

// ---- a draw ----

// Rows of five, and a shorter last one in the middle.
Vector2 ActivityPokerView::PositionOf(int32_t index) const {
    constexpr int32_t perRow = 5;
    constexpr float width = 125, height = 160;
    const auto count = static_cast<int32_t>(mActivity->Cards.size());
    const int32_t row = index / perRow, rows = (count + perRow - 1) / perRow;
    const int32_t inRow = std::min(count - row * perRow, perRow);
    return {width * (static_cast<float>(index % perRow) - static_cast<float>(inRow - 1) / 2),
            height * (static_cast<float>(rows - 1) / 2 - static_cast<float>(row))};
}

void ActivityPokerView::Deal() {
    constexpr double step = ActivityPokerCellAniTime;
    mDealing = Tween::Sequence();
    mDealing->AppendInterval(12 * step)->AppendCallback({this, [this] { TurnAllCards(false); }});
    mDealing->AppendInterval(2 * step)->AppendCallback({this, &ActivityPokerView::CollectCards});
    mDealing->AppendInterval(step)->AppendCallback({this, &ActivityPokerView::ShuffleCards});
    mDealing->AppendInterval(step * static_cast<double>(mAllCard.size() + 1));
    mDealing->AppendCallback({this, [this] { AllowSelection(true); }});
}

void ActivityPokerView::TurnAllCards(bool open) {
    for (const Ref<ActivityPokerCell>& card : mAllCard) card->Turn(open);
}

void ActivityPokerView::CollectCards() {
    for (const Ref<ActivityPokerCell>& card : mAllCard)
        Tween::MoveAnchored(card->Root(), {0, 0}, ActivityPokerCellAniTime);
}

void ActivityPokerView::ShuffleCards() {
    std::vector<int32_t> places;
    for (size_t i = 0; i < mAllCard.size(); ++i) places.push_back(static_cast<int32_t>(i));
    Random::Shuffle(places);
    for (size_t i = 0; i < mAllCard.size(); ++i)
        Tween::MoveAnchored(mAllCard[i]->Root(), PositionOf(places[i]), ActivityPokerCellAniTime)
            ->SetDelay(ActivityPokerCellAniTime * static_cast<double>(i + 1));
}

void ActivityPokerView::AllowSelection(bool isAllowed) {
    for (const Ref<ActivityPokerCell>& card : mAllCard) card->SetSelectable(isAllowed);
}

void ActivityPokerView::OnClickCard(int32_t id) {
    mSelectedId = id;
    for (const Ref<ActivityPokerCell>& card : mAllCard) card->SetSelected(card->GetData().Id == id);
}

void ActivityPokerView::OnClickConfirm() {
    if (mActivity->RequestsUnderWay.Value() > 0) return;
    if (mActivity->HasNext) return mActivity->SendGetInfoCmd();  // the button says "Next draw": new cards are dealt
    if (mSelectedId == -1) return ToastOf(164443);               // "Pick a card."
    mActivity->SendLotteryCmd({this, &ActivityPokerView::ShowResult});
}

// The card that was drawn lies where he has picked one.
void ActivityPokerView::ShowResult(int32_t drawnId) {
    const auto cardOf = [this](int32_t id) {
        return std::ranges::find_if(mAllCard, [id](const auto& card) { return card->GetData().Id == id; });
    };
    const auto drawn = cardOf(drawnId), picked = cardOf(mSelectedId);
    if (drawn != picked && drawn != mAllCard.end() && picked != mAllCard.end()) {
        const PokerCard data = (*drawn)->GetData();
        (*drawn)->SetData((*picked)->GetData(), mActivity->Info.Festival);
        (*picked)->SetData(data, mActivity->Info.Festival);
    }
    AllowSelection(false);
    TurnAllCards(true);
    if (mActivity->HasNext)  // "Next draw". The tip stays: "Pick a card."
        return ShowButtons(Lang::GetString(164471), /*canBuy=*/false, 164443);
    ShowButtons("", /*canBuy=*/false, 164470);  // "These were the cards. Come back for the next deal."
    // Once he has seen them: another pack may be for sale.
    constexpr double timeToLook = 4;
    mDealing = Tween::Sequence();
    mDealing->AppendInterval(timeToLook)->AppendCallback({this, [this] { mActivity->SendGetInfoCmd(); }});
}

}  // namespace Poker
