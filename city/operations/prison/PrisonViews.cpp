/*
 * Shows the list of captured heroes and, for a tapped one, a page that can free or execute him.
 * PrisonView::Open hands over the hero system, and ShowPrisoners then turns the capture list into
 * PrisonItem rows, each carrying a callback that opens HeroPrisonView. Both views listen to
 * CaptureInfoChangedObserver: the list redraws itself, while the page closes once its prisoner is
 * no longer found. The verdicts go to the capture manager after a confirmation, and the views
 * don't change the list themselves.
 */
#include "city/operations/prison/PrisonViews.h"

#include "app/specs/GameHelpSpec.h"
#include "city/operations/PanelSources.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/views/HeroCardLarge.h"
#include "heroes/views/HeroCardSmall.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemPresenter.h"
#include "ui/richtext/AsTyped.h"

namespace {

constexpr int32_t hoursUntilRelease = 18;  // for the help text; the server sends each hero's time

// The page for one prisoner. It has nothing to show until ShowPrisoner is called, and its handlers
// rely on the system and prisoner set there.
class HeroPrisonView : public UIActionBarBaseView {
public:
    // Both references must be stored before the subscriptions and ShowButtons, because those read
    // them without a null check.
    void ShowPrisoner(const Ref<HeroSystem>& heroes, const Ref<HeroCardInfo>& prisoner) {
        mHeroSystem = heroes;
        mPrisoner = prisoner;
        mHeroCard->SetData(prisoner);
        mExecutionWaitButton->SetButtonLabelString(Lang::GetString("rts_name_20007"));  // "Execute"
        mExecutionWaitButton->SetSpriteName("icon_time");
        mExecutionWaitButton->SetNumberTextColorOverride(EnumTextStyleColorOverride::Green);
        Prison()
            .CaptureInfoChangedObserver.Subscribe({this, &HeroPrisonView::CloseWhenPrisonerIsGone})
            .AddTo(Disposables());
        // The countdown and the switch from waiting to execution depend on the clock, not on an
        // event, so they are worked out anew each second. Disposables ties the timer to this view.
        Timer::Every(1, {this, &HeroPrisonView::ShowButtons}).AddTo(Disposables());
        ShowButtons();
    }

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::NORMAL_BACK); }

    void OnBind(Binder& node) override {
        node("mNodeHeroCard", mHeroCard);
        node("btn_group/m_btnNotExecution", mExecutionWaitButton, &HeroPrisonView::TellWhyNot);
        // Being past the waiting time isn't enough: CanBeHead is checked at the tap, and if it
        // fails, the player gets the reason instead of the question.
        node("btn_group/m_btnExecution", mExecuteButton, [this] {
            if (!Prison().CanBeHead()) return TellWhyNot();
            Ask("w10002", &CaptureHeroMgr::SendHeroJailBeheadCmd);  // "Execute this hero? That can't be undone."
        });
        // A release needs a FreedomTime above 0. With 0 or less he only gets the toast, and no
        // question is asked.
        node("btn_group/m_btnFree", [this] {
            // "No release is set for this hero, so..."
            if (mPrisoner->CaptureData->FreedomTime <= 0) return ToastOf("prison_stays");
            Ask("captureHero_confirm1", &CaptureHeroMgr::SendHeroHailRepatriateCmd);  // "Set this hero free?"
        });
    }

    CaptureHeroMgr& Prison() const { return mHeroSystem->CaptrueHeroManager; }

    // Exactly one of the two execution buttons is visible. With a DeathTime of 1000, the waiting
    // button still shows at 1000 (wait 0), and the execute button replaces it at 1001 (wait -1).
    void ShowButtons() {
        Prison().CorrectCaptureHeroStatus();
        const int32_t wait = mPrisoner->CaptureData->DeathTime - Panels::Now();
        mExecuteButton->SetActive(wait < 0);
        mExecutionWaitButton->SetActive(wait >= 0);
        if (wait >= 0) mExecutionWaitButton->SetNumberText(TimeHelper::GetFullTimeStringBySeconds(wait));
    }

    // The observer doesn't say which hero changed, so the prisoner is looked up by UUID. A change
    // to another prisoner leaves the page open.
    void CloseWhenPrisonerIsGone() {
        if (!Prison().Prisoner(mPrisoner->UUID)) Close();
    }

    // "This hero can't be executed yet.", "Executions need Command Centre level {0}."
    void TellWhyNot() { ToastOf(Prison().CanBeHead() ? "w10003" : "w10014", Prison().BeheadLimitMain); }

    // He can free or execute heroes only in his own kingdom.
    void Ask(const char* question, void (CaptureHeroMgr::*verdict)(const std::string&)) {
        // The kingdom condition is checked before the question. If it fails, the alert has only a
        // text and no callback, so no command can follow. Otherwise the chosen member function is
        // called with the prisoner's UUID after he confirms.
        if (CaptureHeroMgr::CheckExecutionCondition())
            UIManager::CreateConfirmAlert(Lang::GetString(question),
                                          {this, [this, verdict] { (Prison().*verdict)(mPrisoner->UUID); }});
        else
            UIManager::CreateConfirmAlert(Lang::GetString("E17003"));  // "This works only in your own kingdom."
    }

    Ref<HeroSystem> mHeroSystem;
    // Holding the reference here keeps the hero's data alive even after the capture list has
    // dropped him, which CloseWhenPrisonerIsGone needs for its lookup.
    Ref<HeroCardInfo> mPrisoner;
    Ref<HeroCardLarge> mHeroCard;
    Ref<Node> mExecuteButton;
    Ref<IconNumberButton> mExecutionWaitButton;
};

// One row of the list: the small hero card, with the prisoner's commander and alliance.
class PrisonItem : public UIItem {
public:
    // Replaces everything that depends on the prisoner, including the tap action, so a row can be
    // bound again to another one. An empty alliance name clears the line rather than leaving a
    // label without a value.
    void Binding(const Ref<HeroCardInfo>& prisoner, Callback<> open) {
        mOpen = std::move(open);
        mCommander->SetText(Lang::GetString(105297) + AsTyped(prisoner->CaptureData->CapturedName));  // "Commander: "
        // "Alliance: "
        mAlliance->SetText(prisoner->CaptureData->CapturedAlliance.empty()
                               ? ""
                               : Lang::GetString(108555) + AsTyped(prisoner->CaptureData->CapturedAlliance));
        mItemPresenter->SetContext(prisoner);
        // The card is asked for only after SetContext has given the presenter its prisoner, and
        // the check is skipped if there is no small hero card.
        if (const auto card = mItemPresenter->GetItemView<HeroCardSmall>()) card->CheckExecution();
    }

private:
    void OnBind(Binder& node) override {
        node("hero_card_point", mHeroCardPoint);
        node("Texts/m_lblTip", mCommander);
        node("Texts/m_lblTip2", mAlliance);
    }

    // Card and row background both get a tap handler. The handlers read mOpen when tapped, not
    // when they are created, so they can be set up once, before the first Binding.
    void OnInitializeComponent() override {
        mItemPresenter = AddSubitemToNode<ItemPresenter>(mHeroCardPoint);
        mItemPresenter->SetSize(mHeroCardPoint->Size());
        mItemPresenter->SetClickListener({this, [this](Ptr<ItemPresenter>) { mOpen(); }});
        AddButton(Root(), {this, [this] { mOpen(); }});
    }

    Ref<Node> mHeroCardPoint;
    Ref<ItemPresenter> mItemPresenter;
    Ref<StyledText> mCommander, mAlliance;
    Callback<> mOpen;
};

}  // namespace

// The hero system is stored before the subscription and the first ShowPrisoners, as both paths
// read it. The status is corrected before the first drawing, so that the list starts from
// corrected data.
void PrisonView::Open(HeroSystem& heroes) {
    const Ref<PrisonView> view =
        UIManager::CreateActionBarView<PrisonView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    view->mHeroSystem = &heroes;
    heroes.CaptrueHeroManager.CaptureInfoChangedObserver.Subscribe({view.Raw(), &PrisonView::ShowPrisoners})
        .AddTo(view->Disposables());
    heroes.CaptrueHeroManager.CorrectCaptureHeroStatus();
    view->ShowPrisoners();
}

void PrisonView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(102006));  // "Prison"
}

void PrisonView::OnBind(Binder& node) {
    node("Title/m_prison_num", mPrisonerCount);
    node("Prison_List", mPrisoners);
    node("m_empty_tips", mEmptyHint);
}

void PrisonView::OnCLickedHelpItem() {
    const CaptureHeroMgr& prison = mHeroSystem->CaptrueHeroManager;
    GameHelpSpec::ShowHelpTips(
        Lang::GetString("captureHero_prisonInfo", prison.CityLimit, prison.HeroNumsLimit, hoursUntilRelease));
}

// Runs at opening and again at each change of the capture info, and rebuilds count, hint and rows
// together. Three prisoners with room for ten read "3/10".
void PrisonView::ShowPrisoners() {
    const CaptureHeroMgr& prison = mHeroSystem->CaptrueHeroManager;
    mPrisonerCount->SetText(Lang::GetString("captureHero_curNumTitle2",  // "Prisoners: {0}"
                                            Format("{0}/{1}", std::ssize(prison.CaptureList), prison.MaxCapturedNum)));
    mEmptyHint->SetActive(!prison.HaveCaptureHero());
    ShowRows<PrisonItem>(mPrisoners, prison.CaptureList, [this](PrisonItem& row, const Ref<HeroCardInfo>& prisoner) {
        // Captures the prisoner by reference count rather than by his index, so a row still opens
        // the right hero if the list has changed order.
        const auto open = [this, prisoner] {
            UIManager::CreateActionBarView<HeroPrisonView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
                ->ShowPrisoner(mHeroSystem, prisoner);
        };
        row.Binding(prisoner, {this, open});
    });
}
