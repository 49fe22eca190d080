/*
 * Holds the shared exchange page and its two uses: the direct replacement, which is paid and
 * limited per offer, and the rebirth, whose tip shows one number for the whole activity. The
 * shared part handles choosing, confirming and sending, and calls the virtual methods for whatever
 * differs. The direct replacement lists its offers as rows in a dialog, while the rebirth shows a
 * sorted pool of heroes. After a rebirth the page is cleared first and the new hero is presented
 * later, when an effect has ended.
 */
#include "activities/heroes/heroexchange/HeroExchangeViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/herotraining/HeroSpecialTrain.h"
#include "city/items/views/ItemViewParts.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/recruit/exchange/HeroReplacePair.h"
#include "heroes/views/HeroCardSmall.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/effects/ImageExtension.h"

namespace HeroExchange {

HeroExchangePage::HeroExchangePage(Ref<HeroExchangeActivity> activity, const TextKeys& texts)
    : mExchange(std::move(activity)), mTexts(texts) {
    SetAsset("activity/prefab/heroexchangepage.assetbundle");
}

void HeroExchangePage::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mPair", mPair)("mLblTip", mTip)("mLblTip/mBusy", mBusy);
    node("Bottom/mBtnSelectHero", mSelectHeroButton, &HeroExchangePage::OnClickReplace);
    node("Bottom/mBtnReplace", mReplaceButton, &HeroExchangePage::OnClickReplace);
}

void HeroExchangePage::OnInitializeComponent() {
    // IsTab is virtual, so it is asked here and not in the constructor, where the call would not
    // reach a subclass.
    mTime->SetActive(!IsTab());
    if (!IsTab()) mTime->SetGameActivity(mExchange);
    mPair->OnChoose = {this, &HeroExchangePage::OnClickSelectHero};
    mPair->OnPool = {this, [this] { ShowPool(); }};
    mSelectHeroButton->SetButtonText(Lang::GetString(mTexts.Button));
    mReplaceButton->Button()->SetButtonLabelString(Lang::GetString(mTexts.Button));
    mExchange->Changed.Subscribe({this, &HeroExchangePage::RefreshView}).AddTo(Disposables());
    const auto showBusy = [this](int32_t requests) {
        // With 1 request under way and an empty list the sign shows; with 1 request and rows
        // already there it doesn't, so a later query leaves the tip readable.
        mBusy->SetActive(requests > 0 && mExchange->DataList.empty());
        RefreshView();
    };
    mExchange->RequestsUnderWay.Subscribe({this, showBusy}).AddTo(Disposables());
    const auto onExchanged = [this](const Ref<HeroCardInfo>& newHero) {
        // The choice is cleared before OnExchanged, which may start an effect. Cleared afterwards,
        // it could wipe out the hero whom the player picks next.
        ResetInitView();
        OnExchanged(newHero);
    };
    mExchange->Exchanged.Subscribe({this, onExchanged}).AddTo(Disposables());
    RefreshView();
}

void HeroExchangePage::OnShow() { mExchange->SendGetInfoCmd(); }

void HeroExchangePage::ResetInitView() {
    mChosenHero = mReplacement = nullptr;
    RefreshView();
    if (mExchange->DataList.empty()) mExchange->SendGetInfoCmd();  // the first request may have failed
}

void HeroExchangePage::RefreshView() {
    Ptr<const ActivityHeroDirectReplaceModel> chosen = Chosen();
    // The heroes are shown even if their offer has gone meanwhile; the button and the tip then
    // already behave as if nobody were chosen.
    mPair->SetHeroes(mChosenHero, mReplacement);
    mTip->SetText(mBusy->IsActive() ? "" : Tip(chosen));  // empty until the numbers are known
    mSelectHeroButton->SetActive(!chosen);
    mReplaceButton->SetActive(chosen != nullptr);
    if (chosen) mReplaceButton->SetPrice(chosen->Price);
}

void HeroExchangePage::OnClickSelectHero() {
    const auto onSelectHero = [this](Ptr<HeroCardInfo> hero) {
        // The picker's filter ran when it was asked; by the time of the choice the offer may have
        // gone, and then the old choice stays.
        Ptr<const ActivityHeroDirectReplaceModel> model = mExchange->ModelOf(*hero);
        if (!model) return;
        mChosenHero = hero;
        // The replacement is worked out once, at the choice, and kept for both the pair and the
        // question. It is set together with mChosenHero, so either both are there or neither is,
        // which OnClickReplace needs when it dereferences them.
        mReplacement = ReplacementFor(*hero, model->NewHeroId);
        RefreshView();
    };
    const auto picker = HeroReplaceSelectView::OpenForThose(
        {this, [this](const HeroCardInfo& hero) { return mExchange->ModelOf(hero) != nullptr; }},
        Lang::GetString(mTexts.NobodySuits), {this, onSelectHero});
    if (picker) picker->SetTitle(Lang::GetString(mTexts.Title));
}

void HeroExchangePage::OnClickReplace() {
    Ptr<const ActivityHeroDirectReplaceModel> chosen = Chosen();
    if (!chosen) return ToastOf(137667);  // "Choose a hero first."
    if (chosen->IsUsedUp()) return ToastOf(mTexts.UsedUp);
    // If CheckPrice returns false, no question appears and nothing is sent.
    if (mReplaceButton->CheckPrice())
        UIManager::CreateConfirmAlert(Question(*mChosenHero, *mReplacement), {this, &HeroExchangePage::ReplaceChosen},
                                      Lang::GetString(mTexts.Button));
}

Ref<HeroCardInfo> HeroExchangePage::ReplacementFor(const HeroCardInfo& hero, int32_t specId) {
    return HeroReplacePair::PreviewReplacement(hero, specId);
}

// First shows what he gets back for the hero's awakened skills.
void HeroExchangePage::ReplaceChosen() {
    Ptr<const ActivityHeroDirectReplaceModel> chosen = Chosen();
    if (!chosen) return;
    const Callback<> send(this,
                          [this, id = chosen->Id, uuid = mChosenHero->UUID] { mExchange->SendExchangeCmd(id, uuid); });
    // Without an awakened skill the request goes out at once; with one, the preview gets the
    // callback and decides when it runs.
    if (mChosenHero->HasAwakeSkill())
        HeroSources::Heroes().HeroAwakeSkillDataProvider.ForgetAwakeSkillPreview(mChosenHero->UUID, send);
    else
        send();
}

void HeroExchangePage::OnExchanged(const Ref<HeroCardInfo>& newHero) { ToastOf(165311); }  // "Done!"

// ---- the direct replacement ----

namespace {

// An exchange on offer: the hero to give away, the one he gets, and the price.
class ActivityHeroDirectReplaceItem : public UIItem {
public:
    // Fills one row from its offer. The cards of heroes get a count of 0, which hides their
    // number, while the price shows its own. A used-up offer stays in the list but turns gray.
    void Binding(const ActivityHeroDirectReplaceModel& data) {
        const bool isGray = data.IsUsedUp();
        ShowCard(*mOldHero, EnumRewardType::R_HEROBOX, data.OldHeroId, /*count=*/0, isGray);
        ShowCard(*mCost, EnumRewardType::R_GOODS, data.Price.ItemId, data.Price.Count, isGray);
        ShowCard(*mNewHero, EnumRewardType::R_HEROBOX, data.NewHeroId, /*count=*/0, isGray);
        // With ExchangeNum 2 and ExchangeLimitNum 2 the text contains "2/2"; with a limit below 1
        // it is empty, as a fraction would mean nothing.
        mExchangesLeft->SetText(
            data.ExchangeLimitNum < 1
                ? ""
                : Lang::GetString("limit_time", Format("{0}/{1}", data.ExchangeNum, data.ExchangeLimitNum)));
    }

private:
    void OnBind(Binder& node) override {
        node("Row/mNode1", mOldHero)("Row/mNode3", mCost)("Row/mNode5", mNewHero)("mLblLimit", mExchangesLeft);
    }

    static void ShowCard(ItemCardWithNumber& card, EnumRewardType type, int32_t id, int64_t count, bool isGray) {
        constexpr float cardSide = 90;
        // The factory takes the id as text, whether it belongs to a hero or to goods.
        const Ref<ItemPresenterInfo> thing = RewardItemFactory::CreateRewardItem(type, count, std::to_string(id));
        if (thing) card.SetContext(thing);
        card.SetContextScaleSize({cardSide, cardSide});
        card.SetNumberVisible(count > 0);
        card.SetGray(isGray);
        // Fetched after SetContext, since the view belongs to the thing shown. Where it is no
        // HeroCardSmall, as for the price, the style is left alone.
        if (const auto hero = card.Presenter()->GetItemView<HeroCardSmall>())
            hero->SetCardStyle(EnumHeroSmallCardStyle::BorderIconNoLvNoStar);
    }

    Ref<ItemCardWithNumber> mOldHero, mCost, mNewHero;
    Ref<StyledText> mExchangesLeft;
};

// A window that lists the offers, one ActivityHeroDirectReplaceItem for each.
class ActivityHeroDirectReplaceDialog : public UIAlertBody {
public:
    void SetRows(const std::vector<ActivityHeroDirectReplaceModel>& rows) {
        ShowRows<ActivityHeroDirectReplaceItem>(mPairs, rows);
    }

private:
    void OnBind(Binder& node) override { node("Content/mNodeList", mPairs); }

    Ref<TableView> mPairs;
};

}  // namespace

// The keys are string literals, so the pointers that the page copies stay valid. Title,
// NobodySuits and Button go through Lang::GetString in the page, whereas UsedUp is handed to
// ToastOf as a key.
ActivityHeroDirectReplaceView::ActivityHeroDirectReplaceView()
    : HeroExchangePage(GetActivity<ActivityHeroDirectReplaceActivity>(),
                       {.Title = "pls_choose_hero",
                        .NobodySuits = "Hero_exchange_9",  // "None of your heroes can be replaced."
                        .UsedUp = "Hero_exchange_10",      // "This hero can't be replaced any more..."
                        .Button = "Hero_exchange_2"}) {}   // "Replace"

// Passes on the whole list, used-up offers included, so that the player sees what there was.
void ActivityHeroDirectReplaceView::ShowPool() {
    OpenAlert<ActivityHeroDirectReplaceDialog>()->SetRows(GetActivity<ActivityHeroDirectReplaceActivity>()->DataList);
}

std::string ActivityHeroDirectReplaceView::Tip(Ptr<const ActivityHeroDirectReplaceModel> chosen) {
    // Without a choice there is no count to show, as the limit belongs to the single offer.
    // ExchangeNum is what is left: "2/2 left" before the first exchange.
    if (!chosen || chosen->ExchangeLimitNum < 1) return "";
    return Lang::GetString(Lang::LeftOver, Format("{0}/{1}", chosen->ExchangeNum, chosen->ExchangeLimitNum));
}

std::string ActivityHeroDirectReplaceView::Question(const HeroCardInfo& old, const HeroCardInfo& newHero) {
    // ModelOf is dereferenced unchecked, so the old hero must still have an offer. OnClickReplace
    // asks only after Chosen has found it. The item may be unknown, in which case its name is left
    // empty.
    const Ptr<ItemInfo> item = GetActivity<ActivityHeroDirectReplaceActivity>()->ModelOf(old)->Price.Item();
    // "Pay with {0} to replace {1} with {2}?"
    return Lang::GetString("Hero_exchange_3", item ? item->Name() : "", old.Name(), newHero.Name());
}

// ---- the rebirth ----

ActivityHeroUpgradeQualityView::ActivityHeroUpgradeQualityView()
    : HeroExchangePage(GetActivity<ActivityHeroUpgradeQualityActivity>(),
                       {.Title = "hero_rebirth_name",
                        .NobodySuits = "hero_rebirth_tip2",  // "None of your heroes can be reborn."
                        .UsedUp = "hero_rebirth_tip3",       // "You have used up all rebirths."
                        .Button = "hero_rebirth_icon_name"}),
      mActivity(GetActivity<ActivityHeroUpgradeQualityActivity>()) {}

// As a tab of the special training this page hides its own time; standing alone it shows it.
bool ActivityHeroUpgradeQualityView::IsTab() const {
    return HeroTraining::HeroSpecialTrainActivity::HasTab(&HeroTraining::ActivityHeroSpecialTrainCom::QualityUpOpen);
}

// A reborn hero also keeps his progress to the next rank.
Ref<HeroCardInfo> ActivityHeroUpgradeQualityView::ReplacementFor(const HeroCardInfo& hero, int32_t specId) {
    // The base version is named in full, since a plain call would come back here without end. The
    // progress is then set on the preview, which is what mPair shows beside the old hero.
    const Ref<HeroCardInfo> reborn = HeroExchangePage::ReplacementFor(hero, specId);
    reborn->SetRankExp(hero.RankExp());
    return reborn;
}

// Collects the possible new heroes from the offers marked IsInPool. The cards are made from the id
// alone, with Others as their source, because they aren't the player's heroes. Two marked offers
// with the same NewHeroId put two cards into the pool.
void ActivityHeroUpgradeQualityView::ShowPool() {
    HeroCards pool;
    for (const ActivityHeroDirectReplaceModel& model : mActivity->DataList)
        if (model.IsInPool) pool.push_back(Make<HeroCardInfo>(model.NewHeroId, EnumHeroDataSource::Others));
    // Sorted before the window opens, as the list is handed over there.
    SortBy(pool, HeroSortHelper::SortByUseOderHero0);
    // "Who they can become"
    HeroPoolView::Open(HeroPoolView::EnumHeroPoolViewType::HeroUpgradeQuality, Lang::GetString(164402), pool);
}

// Ignores the choice: Times belongs to the activity, not to a single offer, so the text is the
// same whether or not a hero is chosen.
std::string ActivityHeroUpgradeQualityView::Tip(Ptr<const ActivityHeroDirectReplaceModel>) {
    // A tab that stays for good must not speak of an event, hence the two texts.
    const bool isForGood = HeroTraining::HeroSpecialTrainActivity::HasTabForGood(
        &HeroTraining::ActivityHeroSpecialTrainCom::QualityUpOpen);
    // "Up to {0} {0:rebirth|rebirths} here. Heroes...", "Up to {0} {0:rebirth|rebirths} in this event..."
    return Lang::GetString(isForGood ? "hero_special_training_9" : "hero_rebirth_tip1", mActivity->Times);
}

// Names only the old hero; neither the new one nor a price enters the question.
std::string ActivityHeroUpgradeQualityView::Question(const HeroCardInfo& old, const HeroCardInfo&) {
    return Lang::GetString("hero_rebirth_confirm", old.Name());
}

// The player may choose the next hero during the effect.
void ActivityHeroUpgradeQualityView::OnExchanged(const Ref<HeroCardInfo>& newHero) {
    // Serves both the effect and the timer, so that the new hero appears just as the effect ends.
    // Change them together.
    constexpr float seconds = 1.2f;
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("UIEffects/Prefab/E_UI_HeroCardMiddle_change"), "",
                           mPair->NewHeroPlace(), seconds);
    // Captures the hero by value: the parameter is only a reference, and the Ref must keep him
    // alive until the timer fires.
    const auto present = [this, newHero] {
        HeroSources::Heroes().ShowGetHeroView({newHero});
        HeroExchangePage::OnExchanged(newHero);
    };
    // Tied to the page's life: if the page goes within the 1.2 seconds, neither the hero's window
    // nor the toast comes up. The exchange itself is already done by then.
    Timer::After(seconds, {this, present}).AddTo(Disposables());
}

}  // namespace HeroExchange
