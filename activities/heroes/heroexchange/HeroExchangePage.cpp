/*
 * Runs a page on which the player swaps one of his heroes for another; subclasses supply the
 * texts, the pool window, the tip and the question. A choice goes from OnClickSelectHero into
 * mChosenHero and mReplacement, and OnClickReplace leads through the question to ReplaceChosen,
 * which sends the request. The activity reports back through Changed, RequestsUnderWay and
 * Exchanged, which all lead to RefreshView. The offer itself isn't stored: Chosen looks it up
 * anew, so a hero whose offer has gone counts as not chosen.
 */
#include "activities/heroes/heroexchange/HeroExchangePage.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "city/items/views/ItemViewParts.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/recruit/exchange/HeroReplacePair.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"

namespace HeroExchange {

// Copying TextKeys copies only its pointers, so the keys must outlive the page, as string literals
// do.
HeroExchangePage::HeroExchangePage(Ref<HeroExchangeActivity> activity, const TextKeys& texts)
    : mExchange(std::move(activity)), mTexts(texts) {
    SetAsset("activity/prefab/heroexchangepage.assetbundle");
}

void HeroExchangePage::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mPair", mPair)("mLblTip", mTip)("mLblTip/mBusy", mBusy);
    // Both buttons share one handler. This one is visible while nothing is chosen, so a click on
    // it ends in the toast of OnClickReplace; the picker opens through mPair's OnChoose.
    node("Bottom/mBtnSelectHero", mSelectHeroButton, &HeroExchangePage::OnClickReplace);
    node("Bottom/mBtnReplace", mReplaceButton, &HeroExchangePage::OnClickReplace);
}

void HeroExchangePage::OnInitializeComponent() {
    mTime->SetActive(!IsTab());
    if (!IsTab()) mTime->SetGameActivity(mExchange);
    mPair->OnChoose = {this, &HeroExchangePage::OnClickSelectHero};
    mPair->OnPool = {this, [this] { ShowPool(); }};
    mSelectHeroButton->SetButtonText(Lang::GetString(mTexts.Button));
    mReplaceButton->Button()->SetButtonLabelString(Lang::GetString(mTexts.Button));
    mExchange->Changed.Subscribe({this, &HeroExchangePage::RefreshView}).AddTo(Disposables());
    const auto showBusy = [this](int32_t requests) {
        // Must be set before RefreshView, which reads mBusy to decide whether the tip stays empty.
        mBusy->SetActive(requests > 0 && mExchange->DataList.empty());
        RefreshView();
    };
    mExchange->RequestsUnderWay.Subscribe({this, showBusy}).AddTo(Disposables());
    const auto onExchanged = [this](const Ref<HeroCardInfo>& newHero) {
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
    mPair->SetHeroes(mChosenHero, mReplacement);
    mTip->SetText(mBusy->IsActive() ? "" : Tip(chosen));  // empty until the numbers are known
    mSelectHeroButton->SetActive(!chosen);
    mReplaceButton->SetActive(chosen != nullptr);
    if (chosen) mReplaceButton->SetPrice(chosen->Price);
}

void HeroExchangePage::OnClickSelectHero() {
    const auto onSelectHero = [this](Ptr<HeroCardInfo> hero) {
        Ptr<const ActivityHeroDirectReplaceModel> model = mExchange->ModelOf(*hero);
        if (!model) return;
        mChosenHero = hero;
        mReplacement = ReplacementFor(*hero, model->NewHeroId);
        RefreshView();
    };
    const auto picker = HeroReplaceSelectView::OpenForThose(
        {this, [this](const HeroCardInfo& hero) { return mExchange->ModelOf(hero) != nullptr; }},
        Lang::GetString(mTexts.NobodySuits), {this, onSelectHero});
    if (picker) picker->SetTitle(Lang::GetString(mTexts.Title));
}

void HeroExchangePage::OnClickReplace() {
    // The order matters: the later checks need an offer, and a used-up one is refused before
    // CheckPrice deals with the cost.
    Ptr<const ActivityHeroDirectReplaceModel> chosen = Chosen();
    if (!chosen) return ToastOf(137667);  // "Choose a hero first."
    if (chosen->IsUsedUp()) return ToastOf(mTexts.UsedUp);
    if (mReplaceButton->CheckPrice())
        UIManager::CreateConfirmAlert(Question(*mChosenHero, *mReplacement), {this, &HeroExchangePage::ReplaceChosen},
                                      Lang::GetString(mTexts.Button));
}

Ref<HeroCardInfo> HeroExchangePage::ReplacementFor(const HeroCardInfo& hero, int32_t specId) {
    return HeroReplacePair::PreviewReplacement(hero, specId);
}

// First shows what he gets back for the hero's awakened skills.
void HeroExchangePage::ReplaceChosen() {
    // Looked up again, since the list may have changed while the question was open.
    Ptr<const ActivityHeroDirectReplaceModel> chosen = Chosen();
    if (!chosen) return;
    // The id and uuid are copied now, because the callback may run only after another window is
    // answered. Reading mChosenHero at that time could name a different hero or none.
    const Callback<> send(this,
                          [this, id = chosen->Id, uuid = mChosenHero->UUID] { mExchange->SendExchangeCmd(id, uuid); });
    if (mChosenHero->HasAwakeSkill())
        HeroSources::Heroes().HeroAwakeSkillDataProvider.ForgetAwakeSkillPreview(mChosenHero->UUID, send);
    else
        send();
}

void HeroExchangePage::OnExchanged(const Ref<HeroCardInfo>& newHero) { ToastOf(165311); }  // "Done!"

}  // namespace HeroExchange
