/*
 * Fills the page of one pool and passes its taps on. The base cell binds the nodes and offers the
 * Show and Count helpers; the two derived cells choose what to show and answer the buttons. A hero
 * page sends its draws to its HeroRecruitContext, while a page of robots or planes hands them to
 * its owner through callbacks. Binding comes first, since the tap handlers and redraws read the
 * context or model stored there. It then subscribes to the ticket counts, so that prices follow
 * the bag while the cell is bound.
 */
#include "heroes/recruit/HeroRecruitCells.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/linkrecruit/ActivityLinkRecruitActivity.h"
#include "airforce/equipviews/shop/LotteryViews.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/SmallSpecs.h"
#include "config/types/GuideTarget.h"
#include "heroes/recruit/HeroLotteryHandler.h"
#include "heroes/recruit/HeroPoolViews.h"
#include "heroes/recruit/RecruitParts.h"
#include "login/legal/JapanLanguage.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemPresenterAdorner.h"

RecruitPoolCell::RecruitPoolCell() { SetAsset("herosystem/prefab/herorecruitcell.assetbundle"); }

void RecruitPoolCell::OnBind(Binder& node) {
    node("mSprRecruitBG", mPoster);
    node("mSprTitleBG", mTitleBackground);
    node("mSprTitleBG/m_labelActivityDescrible", mTitle);
    node("mBtnHeroPool", mPoolButton, &RecruitPoolCell::OnPool);
    node("mBtnHeroPool/mLblHeroPoolText", mPoolButtonText);
    node("hero_node", mPrizes);
    node("m_timeNode", mTime);
    node("m_timeNode/m_labelTime", mTimeLeft);
    node("mLayerLotteryEffect", mEffect);
    node("mLayerLotteryEffect/mLblLotteryEffect", mEffectTimeLeft);
    node("m_btnHeroBox", mBoxButton, &RecruitPoolCell::OnBox);
    node("m_btnHeroBox/m_labelTenRecruitCount", mBoxProgress);
    node("mLockNode", mLock, &RecruitPoolCell::OnLock);
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mEffectTimeLeft->Pattern = Lang::GetString("challenge_attack_time");

    // The flag doubles as the index: false is mDraws[0], the draw of one, and true is mDraws[1],
    // the draw of ten. Each click handler copies it, so a button remembers its own draw after the
    // loop.
    for (const bool isTen : {false, true}) {
        const std::string path = isTen ? "Draws/mNodeTen" : "Draws/mNodeOne";
        Draw& draw = mDraws[isTen];
        node(path, draw.Root);
        node(path + "/mBtnFree", draw.Free, [=, this] { OnDraw(isTen, /*isFree=*/true); });
        node(path + "/mBtnNormal", draw.Paid, [=, this] { OnDraw(isTen, /*isFree=*/false); });
        node(path + "/mLblFree", draw.Countdown);
        draw.Free->SetButtonText(Lang::GetString(isTen ? "recruit_free_ten" : "recruit_free_one"));
        draw.Countdown->Pattern = Lang::GetString("recruit_free_desc");
        draw.Countdown->Write = &TimeSpec::SecondsToTimeString;
    }
}

void RecruitPoolCell::Draw::ShowFree(bool isFree) const {
    Free->SetActive(isFree);
    Paid->SetActive(!isFree);
}

// A time that is already reached, 0 included, clears the label and returns without calling onEnd.
// So onEnd reports only a wait that ends while the page is up, and binding a pool whose draw is
// already free doesn't set it off.
void RecruitPoolCell::Draw::CountTo(int64_t freeTime, Callback<> onEnd) const {
    if (freeTime <= Recruiting::Now()) return Countdown->SetText("");
    // The label is captured as a bare pointer, so the callback adds no reference of its own to it.
    const auto end = [label = Countdown.Raw(), onEnd] {
        label->SetText("");
        onEnd();
    };
    Countdown->Until(freeTime, {Countdown, end});
}

void RecruitPoolCell::ShowLook(const std::string& title, const std::string& background, const char* titleBG,
                               const char* poolButtonBG) {
    mTitle->SetText(title);
    mPoster->SetHotImageId(background);
    HeroCardHelper::SetSpriteName(mTitleBackground, titleBG);
    HeroCardHelper::SetSpriteName(mPoolButton, poolButtonBG);
    mPoolButtonText->SetText(PublishHelper::IsJapanChannel() ? JapanLanguage::japan51 : Lang::GetString(Lang::Prizes));
}

void RecruitPoolCell::ShowCounter(bool show, int32_t times, int32_t target) {
    mBoxButton->SetActive(show);
    mBoxProgress->SetText(Format("{0}/{1}", times, target));
}

// Takes the list by value because it cuts it. Only the first two prizes get a card, so the
// caller's order decides which ones are seen.
void RecruitPoolCell::ShowBest(ItemPresenterInfoList prizes, bool isGray) {
    if (prizes.size() > 2) prizes.resize(2);
    for (const Ref<ItemPresenter>& card : Recruiting::ShowCards(*this, mPrizes, prizes, 120)) card->SetGray(isGray);
}

// An empty text hides the whole line, not just the words. Both cells rely on this to clear what an
// earlier binding left there.
void RecruitPoolCell::ShowLine(const std::string& text) {
    mEffect->SetActive(!text.empty());
    mEffectTimeLeft->SetText(text);
}

// Switches the line on again itself, so it has to come after a ShowLine that may have hidden it.
void RecruitPoolCell::CountToEnd(int64_t endTime) {
    mEffect->SetActive(true);
    mEffectTimeLeft->Until(endTime, {this, &RecruitPoolCell::ShowEnded});
}

// Hides both draws by their roots, whichever of their buttons is active. Only the next Binding
// brings the roots back; a redraw of the prices doesn't.
void RecruitPoolCell::ShowEnded() {
    ShowLine(Lang::GetString("blog_event_end_text"));
    for (const Draw& draw : mDraws) draw.Root->SetActive(false);
}

// ---- heroes ----

namespace {

// Whether some number of draws is sure to bring a hero on show.
bool HasCounter(const HeroActivityObj& page) {
    // An event goes by its own target, so a target of 0 means no counter. Of the other pools,
    // Confidential depends on a switch, Common and Honor have one, and the rest have none.
    if (page.Kind.IsOfEvent()) return page.TargetLotteryTimes > 0;
    if (page.Is(EnumHeroRecruitType::Confidential)) return Recruiting::Switches().ConfidentialLottery;
    return page.Is(EnumHeroRecruitType::Common) || page.Is(EnumHeroRecruitType::Honor);
}

}  // namespace

void HeroRecruitCell::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mDraws[0].Free->GetNode(), {Idientify_Index_Enum::Herorecruit_Free_7000500});
}

void HeroRecruitCell::Binding(const Ref<HeroRecruitContext>& context) {
    mContext = context;
    const HeroActivityObj& page = *context->ActivityObj;
    const HeroPoolKind& kind = page.Kind;
    // The anniversary's event, which may run as another festival, names its pool.
    if (const auto event = GetActivity<LinkRecruit::ActivityLinkRecruitActivity>();
        event && page.Is(EnumHeroRecruitType::Christmas2019))
        ShowLook(event->Info.DisplayName(), event->Info.GetString(kind.Background), kind.TitleBG, kind.PoolButtonBG);
    else
        ShowLook(Lang::GetString(kind.Title), kind.Background, kind.TitleBG, kind.PoolButtonBG);

    ShowCounter(HasCounter(page), page.CurrentLotteryTimes, page.TargetLotteryTimes);
    const HeroCards stars = page.GenerateStarHeroPool();
    ShowBest({stars.begin(), stars.end()}, /*isGray=*/false);
    // The draw of ten is shown for each pool, the draw of one only where it can be paid for. This
    // must precede ShowTimes, which may hide the roots again when the event is over.
    for (const bool isTen : {false, true})
        mDraws[isTen].Root->SetActive(isTen || kind.Pays != HeroPoolKind::Payment::TenOnly);
    ShowDraws();
    ShowTimes();
    // A draw of ten may take either kind, whichever he has.
    for (const int32_t id : {page.One.ItemId, page.Ten.ItemId})
        if (const Ptr<ItemInfo> ticket = Bag().EnsureGetItemById(id))
            ticket->Count.ObserveChange().Subscribe({this, &HeroRecruitCell::ShowDraws}).AddTo(WhileBound());
}

// Runs on binding and again whenever the count of one of the tickets changes. It reads everything
// anew from the context, because a new ticket can change which item the draw costs.
void HeroRecruitCell::ShowDraws() {
    // Only an Everyday pool has free draws to wait for. The others pass 0 to CountTo, which leaves
    // their countdown text empty.
    const HeroPoolKind::Payment pays = mContext->ActivityObj->Kind.Pays;
    const HeroLotteryModel& model = Recruiting::Heroes().LotteryHandler.LotteryModel;
    for (const bool isTen : {false, true}) {
        const Draw& draw = mDraws[isTen];
        draw.ShowFree(mContext->IsFree(isTen));
        // RenderButton applies the same check to the paid button, so both buttons of a draw are
        // locked and released together.
        draw.Free->SetInteractable(HeroRecruitContext::CheckPack());
        mContext->RenderButton(*draw.Paid, isTen);
        // At the end of the countdown, the button keeps its price until the page is shown anew. The draw is free all
        // the same.
        draw.CountTo(pays == HeroPoolKind::Payment::Everyday ? model.NextFreeTime(isTen) : 0);
    }
}

void HeroRecruitCell::ShowTimes() {
    const HeroActivityObj& page = *mContext->ActivityObj;
    // The start counts as on, the end doesn't. With a start of 100 and an end of 200, the page is
    // on at 100 and at 199 but no longer at 200.
    const bool isOn = page.StartTime <= Recruiting::Now() && Recruiting::Now() < page.EndTime;
    const std::string bonus = BonusText();
    // The bonus and the event's countdown share this one line, and the bonus wins: the event uses
    // the line only when there is no bonus text.
    ShowLine(bonus);
    if (page.Kind.IsOfEvent() && bonus.empty()) {
        if (isOn)
            CountToEnd(page.EndTime);
        else
            ShowEnded();
    }

    // Copies isTenOnly now, so a call at the end of the countdown doesn't have to look into
    // mContext, which another binding may have replaced by then.
    const Callback<> close(this, [this, isTenOnly = page.Kind.Pays == HeroPoolKind::Payment::TenOnly] {
        mTime->SetActive(false);
        if (isTenOnly) mDraws[1].Root->SetActive(false);
    });
    // A countdown from an earlier binding might still run, and at its end would close the page
    // that is shown now.
    mTimeLeft->Stop();
    mTime->SetActive(!page.GetStarHeroList().empty());
    // Without star heroes there is no countdown here, and close isn't run either, so a ten-only
    // draw stays as the steps above left it.
    if (!mTime->IsActive()) return;
    if (isOn)
        mTimeLeft->Until(page.EndTime - 1, close);
    else
        close();
}

// Example: a value of 2 with 5 draws left gives text 162864 with 2 and 5. The same value with -1
// or 0 left gives 162865 with 2 alone, and 0 with 0 left gives no text, which frees the line for
// the countdown.
std::string HeroRecruitCell::BonusText() const {
    const GameEffect effect = mContext->ActivityObj->Kind.Bonus;
    if (effect == GameEffect::None_Effect) return "";
    const float value = Systems().BuffComputation()->SumAllGameEffect(effect).FloatValue();
    const int32_t left = GameEffects().GetEffectLeftTime(effect);
    if (left == 0 && value == 0) return "";
    // `left`: draws that still have the bonus; -1, or 0 with a value above 0, means all draws.
    // "{0} more {0:piece|pieces} in each draw", "{0} more {0:piece|pieces} in each of the next..."
    return left == -1 || (left == 0 && value > 0) ? Lang::GetString(162865, value)
                                                  : Lang::GetString(162864, value, left);
}

void HeroRecruitCell::OnPool() { HeroLotteryPoolView::Open(mContext->ActivityObj); }

void HeroRecruitCell::OnBox() {
    const HeroActivityObj& page = *mContext->ActivityObj;
    // "After {0} {0:draw|draws}, something special is..."
    UIManager::ShowNoticeAlert(page.Is(EnumHeroRecruitType::Common) || page.Is(EnumHeroRecruitType::Honor)
                                   ? HeroLotteryPoolView::GetLotteryRule(page)
                                   : Lang::GetString("link_recruit_8", page.TargetLotteryTimes));
}

// ---- robots and planes ----

namespace {

// Title, Rule and PoolRule are keys for Lang, while Background is an image id. Rule explains the
// counter box on the page, PoolRule the help button in the list of prizes.
struct ItemPoolLook {
    const char *Title, *Background, *Rule, *PoolRule;
};

// The two comparisons serve as indexes, so they can't leave the table. A type other than Airplane
// reads the row of robots, and a kind other than Advanced reads the common column.
const ItemPoolLook& LookOfItemPool(const RecruitIntegrateModel& pool) {
    // clang-format off
    static constexpr ItemPoolLook looks[2][2] = {  // of robots, then of planes: common, advanced
        {{"165554", "recruit_robot_common_bg", "recruit_robot_common_rule", "recruit_robot_common_pool_rule"},
         {"165555", "recruit_robot_advanced_bg", "recruit_robot_advanced_rule", "recruit_robot_advanced_pool_rule"}},
        {{"165556", "BG_airforce_equipment_sales", "recruit_plane_common_rule", "recruit_plane_common_pool_rule"},
         {"165557", "recruit_plane_bg", "recruit_plane_advanced_rule", "recruit_plane_advanced_pool_rule"}},
    };
    // clang-format on
    return looks[pool.RecruitType == EnumRecruitType::Airplane][pool.RecruitKind == EnumRecruitKind::Advanced];
}

struct RecruitPoolRewardViewControl : PoolRewardViewInterface {
    explicit RecruitPoolRewardViewControl(Ref<RecruitIntegrateModel> pool) : Pool(std::move(pool)) {}

    void OnClickItemCell(Ptr<ItemPresenter> card) override {
        UIManager::CreateSimpleAdorner(card->GetContext(), EnumItemPresenterAdornerCategory::SimpleItemPresenterInfo);
    }
    void OnClickHelpBtn() override {
        UIManager::ShowNoticeAlert(Lang::GetString(LookOfItemPool(*Pool).PoolRule, Pool->TargetTimes),
                                   Lang::GetString(Lang::DropRates), Pool->FaqId);
    }

    // A counted reference, so the pool lives as long as the prize view that asks for its rule,
    // even if the cell is bound to another pool meanwhile.
    const Ref<RecruitIntegrateModel> Pool;
};

}  // namespace

void RecruitIntegrateCell::Binding(const Ref<RecruitIntegrateModel>& pool) {
    mModel = pool;
    const ItemPoolLook& look = LookOfItemPool(*pool);
    const bool isAdvanced = pool->RecruitKind == EnumRecruitKind::Advanced, isLocked = pool->IsLocked();
    ShowLook(Lang::GetString(look.Title), look.Background,
             isAdvanced ? "recuit_honor_title_bg" : "recuit_common_title_bg",
             isAdvanced ? "recuit_honor_pool_btn" : "recuit_common_pool_btn");
    ShowCounter(pool->TargetTimes != 0, pool->CurTimes, pool->TargetTimes);
    ShowBest(pool->ShowDatas, isLocked);
    mTime->SetActive(false);

    // The lock has a click handler of its own, OnLock, which names the level that is needed.
    mLock->SetActive(isLocked);
    for (const Ptr<Node> part : {mPoster->GetNode(), Ptr<Node>(mBoxButton)})
        ImageExtension::SetGrayForUI(part, isLocked);
    for (const bool isTen : {false, true}) {
        // A kind that this client doesn't know has no draws.
        mDraws[isTen].Root->SetActive(isAdvanced || pool->RecruitKind == EnumRecruitKind::Common);
        ImageExtension::SetGrayForUI(Ptr<Node>(mDraws[isTen].Root), isLocked);
        // Each draw waits on its own. The callback is the same for both, so OnDrawIsFree has to
        // work out whether the other one is still awaited.
        mDraws[isTen].CountTo(pool->NextFreeTime(isTen), {this, &RecruitIntegrateCell::OnDrawIsFree});
    }
    // Cleared first, because a cell that is bound again may still show the line of the last pool,
    // and the next step only ever switches it on.
    ShowLine("");
    if (pool->ShowType != 0 && Recruiting::Now() < pool->EndTime) CountToEnd(pool->EndTime);

    ShowRecruitBtnUI();
    if (const Ptr<ItemInfo> ticket = Bag().EnsureGetItemById(pool->CostItemId))
        ticket->Count.ObserveChange().Subscribe({this, &RecruitIntegrateCell::ShowRecruitBtnUI}).AddTo(WhileBound());
}

// Needs mModel, so Binding stores the pool first. It touches only the buttons, which makes it
// cheap enough for each change of the ticket count.
void RecruitIntegrateCell::ShowRecruitBtnUI() {
    for (const bool isTen : {false, true}) {
        mDraws[isTen].ShowFree(mModel->IsFree(isTen));
        Recruiting::SetIconNumberButtonInfo(*mDraws[isTen].Paid, Recruiting::DrawLabel(isTen), mModel->CostItemId,
                                            mModel->NeedCount(isTen));
    }
}

// Tells the owner only when the later of the two times has come. With the draw of one free at 100
// and the draw of ten at 300, the call at 100 just redraws the buttons, and the call at 300 runs
// OnRecruitTimerEndBlock.
void RecruitIntegrateCell::OnDrawIsFree() {
    if (std::max(mModel->OnceNextFreeTime, mModel->TenNextFreeTime) <= Recruiting::Now())
        OnRecruitTimerEndBlock();
    else
        ShowRecruitBtnUI();
}

// The button that was tapped decides how the draw is paid. The hero cell ignores this flag, as its
// context works out for itself whether the draw is free.
void RecruitIntegrateCell::OnDraw(bool isTen, bool isFree) {
    OnRecruitBtnClicked(mModel, isTen, isFree ? EnumRecruitPayType::Free : EnumRecruitPayType::Item);
}

void RecruitIntegrateCell::OnPool() {
    AirforceMultiLotteryRewardView::Open(Make<RecruitPoolRewardViewControl>(mModel), mModel->PoolDatas,
                                         EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(Lang::Prizes));
}

void RecruitIntegrateCell::OnBox() {
    UIManager::ShowNoticeAlert(Lang::GetString(LookOfItemPool(*mModel).Rule, mModel->TargetTimes));
}

void RecruitIntegrateCell::OnLock() { ToastOf(Lang::NeedsCommandCenter, mModel->UnLockLv); }
