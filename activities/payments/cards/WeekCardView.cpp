/*
 * Fills a page of week cards: a row for each offered card, and a title that depends on how long
 * ago the player registered. The view fills its rows again when the activity's CardClaimed fires,
 * while each cell listens to its own card's RefreshData for the line on claims left. The title
 * goes its own way: it is set at the start, and again when the first week's countdown ends.
 */
#include "activities/payments/cards/WeekCardView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/payments/cards/CardActivities.h"
#include "activities/payments/cards/CardButton.h"
#include "config/general/VipTables.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace Cards {

namespace {

class WeekCardCell : public UIItem {
public:
    WeekCardCell() : mActivity(GetActivity<ActivityWeekCard>()) {}

    void Binding(const Ref<WeekCardInfo>& card) {
        constexpr float cardSide = 88;
        constexpr size_t maxCards = 5;
        // ShowTitles and ShowClaims read mCard, so it has to be set before either runs.
        mCard = card;
        ShowTitles();
        mRewards->SetRewards(card->Rewards(), cardSide, maxCards);
        mBuyButton->Show(mActivity, card);
        card->RefreshData.Subscribe({this, &WeekCardCell::ShowClaims}).AddTo(WhileBound());
        ShowClaims();
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mLblTitle", mTitle)("LblSubTitle", mSubtitle)("Bottom/ItemList", mRewards);
        node("Top/mLblTip", mTip)("Bottom/mBtnBuy", mBuyButton);
    }

    // From the card's row in the table, or, if that lacks one of the two, both from its pack.
    void ShowTitles() {
        const std::string& id = mCard->ExchangeItemId;
        const auto row = WeekcardConfig::GetDataByExchangeitemid(NumberOrZero(id));
        const Ref<GoldExchangeItem> pack = PackOffer{.PackId = id}.Pack();
        std::string title, subtitle;
        if (row) {
            title = Lang::GetString(row->Titlename);
            subtitle = Lang::GetString(row->Subtitlename);
        }
        // One missing text is enough to replace both, so a title never stands over a subtitle from
        // the other source. Without a pack, whatever the row gave stays, even if one text is
        // empty.
        if (pack && (title.empty() || subtitle.empty())) {
            title = pack->IapName.Name;
            subtitle = pack->IapName.Subname;
        }
        mTitle->SetText(title);
        mSubtitle->SetText(subtitle);
    }

    // How many are left after today's.
    void ShowClaims() {
        // The card must be running and today's reward taken. In any other case the empty text
        // clears what an earlier call may have left.
        const bool hasClaimed = mCard->CheckCardDuring() && mCard->IsAlreadyReward();
        mTip->SetText(hasClaimed ? Lang::GetString("month_card_claims", mCard->GetLeftGetRewardCount()) : "");
    }

    const Ref<ActivityWeekCard> mActivity;
    Ref<WeekCardInfo> mCard;
    Ref<StyledText> mTitle, mSubtitle, mTip;
    Ref<RewardCardRow> mRewards;
    Ref<CardButton> mBuyButton;
};

}  // namespace

WeekCardView::WeekCardView() : mActivity(GetActivity<ActivityWeekCard>()) {}

void WeekCardView::OnBind(Binder& node) {
    node("Top/Texts/mLblWeekTitle", mPageTitle)("Top/Texts/mLblWeekTime", mFirstWeekTimeLeft)("mTableView", mCards);
}

void WeekCardView::OnInitializeComponent() {
    mActivity->CardClaimed.Subscribe({this, &WeekCardView::ShowCards}).AddTo(Disposables());
    ShowCards();
    ShowTitle();
}

void WeekCardView::ShowCards() { ShowRows<WeekCardCell>(mCards, mActivity->OfferedCards()); }

namespace {

// The last card's discount stands for all.
int32_t UsualTitle(const RefList<WeekCardInfo>& cards) {
    // back() needs at least one card, so the check for an empty list comes first. With no cards
    // the title is 161004.
    const bool isCheaper = !cards.empty() && cards.back()->Discount > 0;
    return isCheaper ? 161003 : 161004;  // "Week cards at a lower price", "A week full of gifts"
}

}  // namespace

// In his first week the title counts down to its end.
void WeekCardView::ShowTitle() {
    // Counted from the second of registration, not from midnight: who registers at 1000 is new
    // until 1000 + 604800 = 605800, and at that very second no longer.
    const int64_t firstWeekEnd = User().RegisterTimeInSec + 7 * TimeHelper::ONE_DAY;
    const bool isNew = TimeHelper::GetWorldTimestampInSec() < firstWeekEnd;
    // "A card for your first week"
    mPageTitle->SetText(Lang::GetString(isNew ? 161002 : UsualTitle(mActivity->OfferedCards())));
    mFirstWeekTimeLeft->SetActive(isNew);
    // At the end ShowTitle runs again. By then isNew is false, so it hides the countdown, starts
    // no other and shows the usual title.
    if (isNew) mFirstWeekTimeLeft->Until(firstWeekEnd, {this, &WeekCardView::ShowTitle});
}

}  // namespace Cards
