/*
 * Draws the player's chores as rows and passes his taps on, while the rules of a chore stay in its
 * handle. The window asks Assistant() for the panel and rebuilds both pages whenever PanelChanged
 * fires. A row is bound to one handle, redraws on that handle's Changed, and sends its button,
 * switch and dropdowns back through Handle and OnSelect. AssistantEnter asks the same controller
 * whether to be seen and, when pressed, to show the window.
 */
#include "player/assistant/AssistantView.h"

#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "player/PlayerSystem.h"
#include "player/assistant/AssistantCtrl.h"
#include "player/assistant/AssistantHandle.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"
#include "ui/controls/input/Dropdown.h"
#include "ui/effects/ImageExtension.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

AssistantCtrl& Assistant() { return Systems().Player()->AssistantCtrl; }

// One line within a row: a title, and a dropdown if the model has selections. A model without them
// is plain text, such as a best level.
class AssistantDropDownItem : public UIItem {
public:
    Callback<int32_t> OnSelect;

    void Binding(const AssistantDropDownModel& model) {
        // Set before SetValue, so that a Changed raised by SetValue itself carries the same index
        // and isn't passed on as the player's choice.
        mSelectedIndex = model.SelectedIndex;
        mTitle->SetText(model.Title);
        mDropDown->SetActive(!model.Selections.empty());
        mDropDown->SetOptions(model.Selections);
        mDropDown->SetValue(model.SelectedIndex);
    }
    void SetDropDownEnable(bool enable) { mDropDown->SetInteractable(enable); }

private:
    void OnBind(Binder& node) override { node("mTitle", mTitle)("DropdownBox", mDropDown); }
    void OnInitializeComponent() override {
        const auto onValueChanged = [this](int32_t index) {
            if (index != mSelectedIndex) OnSelect(index);
        };
        mDropDown->Changed.AddListener({this, onValueChanged});
    }

    Ref<StyledText> mTitle;
    Ref<Dropdown> mDropDown;
    // The index last bound, not last picked: a pick gets here once the handle raises Changed and
    // the row binds its lines anew.
    int32_t mSelectedIndex = 0;
};

}  // namespace

// A chore of any kind: parts that this kind doesn't need stay hidden.
class AssistantRow : public UIItem {
public:
    void Binding(const Ref<BaseAssistantHandle>& handle) {
        mChore = handle;
        handle->Changed.Subscribe({this, &AssistantRow::RefreshView}).AddTo(WhileBound());
        RefreshView();
    }

private:
    void OnBind(Binder& node) override {
        node("", mBackground)("Top/mContent", mContent)("Top/mCheckRect", mToggle);
        node("Top/mHandleBtn", mActionButton, [this] { mChore->Handle(); })("Top/mHandleBtn/Text", mButtonText);
        node("mLockNode", mLock)("mLockNode/mLockText", mLockText)("mItems", mItems);
    }
    void OnInitializeComponent() override {
        const auto onSwitch = [this](bool isOn) {
            // RefreshView sets the toggle too, but to the chore's own state, so that sends
            // nothing. A tap makes the two differ, and Handle then asks for the change.
            if (isOn != mChore->IsOn()) mChore->Handle();
        };
        mToggle->Changed.AddListener({this, onSwitch});
    }

    void RefreshView() {
        const bool needsPayment = mChore->IsShowPaid(), isOpen = !needsPayment && !mChore->ShowsLock();
        const std::optional<bool> isOn = mChore->IsOn();
        mContent->SetText(mChore->Content());
        mToggle->SetActive(!needsPayment && isOn.has_value());
        if (isOn) mToggle->SetChecked(*isOn);
        mLock->SetActive(mChore->ShowsLock());
        mLockText->SetText(Lang::GetString(mChore->Spec.Locked, mChore->UnlockLv));
        ImageExtension::SetGrayForUI(mBackground, mChore->IsGray());
        mActionButton->SetActive(isOpen && mChore->Spec.Button);
        if (mChore->Spec.Button) ShowButton();
        // Here !isOn asks whether the chore has no switch at all, not whether it is off. While
        // payment is needed, a chore with a switch gets disabled dropdowns, since the auto
        // shield's OnSelect sends a command at once; a monster fight can still be set up
        // beforehand.
        ShowLines(/*canSelect=*/!needsPayment || !isOn);  // choices for a button are only stored
    }

    void ShowButton() {
        ImageExtension::SetGrayForUI(mActionButton->GetNode(), !mChore->CanUsed() || !mChore->IsReady());
        // Until gets RefreshView as its callback, so that at NextTime the row asks IsReady again
        // and can put the button's own text back.
        if (mChore->IsReady())
            mButtonText->SetText(Lang::GetString(mChore->Spec.Button));
        else
            mButtonText->Until(mChore->NextTime, {this, &AssistantRow::RefreshView});
    }

    // While the chore is locked there is nothing to choose, but his progress in it is shown.
    void ShowLines(bool canSelect) {
        std::vector<AssistantDropDownModel> lines = mChore->GenerateData();
        if (mChore->ShowsLock()) std::erase_if(lines, [](const auto& line) { return !line.Selections.empty(); });
        mItems->SetActive(!lines.empty());
        const auto show = [this, canSelect](AssistantDropDownItem& line, const AssistantDropDownModel& model, int at) {
            line.Binding(model);
            line.SetDropDownEnable(canSelect);
            // OnSelect needs the line's place in GenerateData. The place on screen agrees with it:
            // lines are dropped only while the chore shows its lock, and then none with a dropdown
            // is left.
            line.OnSelect = {this, [this, at](int32_t index) { mChore->OnSelect(at, index); }};
        };
        ShowItems<AssistantDropDownItem>(mItems, lines, show);
    }

    Ref<BaseAssistantHandle> mChore;
    Ref<Node> mBackground, mLock, mItems;
    Ref<StyledText> mContent, mLockText;
    Ref<Toggle> mToggle;
    Ref<StyledButton> mActionButton;
    Ref<CountdownLabel> mButtonText;
};

// ---- the window ----

void AssistantView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("assistant_1"));  // "Assistant"
}

// "The assistant does your daily chores with one tap each. What was..."
void AssistantView::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString("assistant_47")); }

void AssistantView::OnBind(Binder& node) {
    node("mTabs", mTabs)("Pages/mContent", mContent)("Pages/mContent/Viewport/Content", mFreeRows);
    node("Pages/mPaidContent", mPaidPage)("Pages/mPaidContent/View/Viewport/Content", mPaidRows);
    node("Pages/mPaidContent/mNoPaidNode", mOfferPart)("Pages/mPaidContent/mNoPaidNode/mNoPaidTitle", mOfferText);
    node("Pages/mPaidContent/mNoPaidNode/mNoPaidBtn", mBuyButton, [] { Assistant().CmdPaid(); });
    node("Pages/mPaidContent/mPaidNode", mPaidPart)("Pages/mPaidContent/mPaidNode/mPaidTime", mTimeLeft);
}

void AssistantView::OnInitializeComponent() {
    // ShowTab turns a tab's index straight into EnumAssistantTabType, so the titles must stand in
    // the order of its values.
    mTabs->InitTabs({Lang::GetString("assistant_39"), Lang::GetString("assistant_33")});  // "Daily", "Premium"
    mTabs->onTabChanged.AddListener({this, &AssistantView::ShowTab});
    mTabs->SetActive(false);
    ShowTab(static_cast<int32_t>(EnumAssistantTabType::Free));
    // Subscribed before the panel is requested, so that its answer can't arrive unnoticed.
    Assistant().PanelChanged.Subscribe({this, &AssistantView::RefreshView}).AddTo(Disposables());
    Assistant().CmdGetPanelModel();
}

void AssistantView::ShowTab(int32_t index) {
    const EnumAssistantTabType tab{index};
    mContent->SetActive(tab == EnumAssistantTabType::Free);
    mPaidPage->SetActive(tab == EnumAssistantTabType::Paid);
}

void AssistantView::RefreshView() {
    ShowItems<AssistantRow>(mFreeRows, Assistant().GetShowList(EnumAssistantTabType::Free));
    ShowItems<AssistantRow>(mPaidRows, Assistant().GetShowList(EnumAssistantTabType::Paid));
    mTabs->SetActive(Assistant().PaidSwitch);
    if (Assistant().PaidSwitch) ShowPaid();
}

// Shows either the offer or the time left, never both. When the countdown ends, the whole window
// is refreshed and IsPaid is asked again. Without an item for sale the buy button keeps the text
// it had.
void AssistantView::ShowPaid() {
    const AssistantModel& model = Assistant().Model;
    mOfferPart->SetActive(!model.IsPaid());
    mPaidPart->SetActive(model.IsPaid());
    if (model.IsPaid()) return mTimeLeft->Until(model.EndTime, {this, &AssistantView::RefreshView});
    mOfferText->SetText(Lang::GetString("assistant_36", model.Time));  // "Premium: repeats your battles..."
    if (const Ref<GoldExchangeItem> item = Assistant().PaidItem())
        mBuyButton->SetButtonText(GoldExchangeAdvancedCellHelper::PriceOf(*item));
}

// ---- on the main screen ----

bool AssistantEnter::VisibleCondition() const {
    // The world map may not exist yet. It is tested before DataRef is used, and while it is absent
    // it doesn't hide the entry.
    return Assistant().MasterSwitch && !(Systems().WorldMap() && Systems().WorldMap()->DataRef().IsCrossServer()) &&
           Assistant().MainEntranceShow();
}

void AssistantEnter::OnInitializeComponent() {
    const auto onLevel = [this] { UpdateVisibility(); };
    City().BaseLevel.ObserveChange().Subscribe({this, onLevel}).AddTo(Disposables());
}

void AssistantEnter::OnPress() { Assistant().ShowView(); }
