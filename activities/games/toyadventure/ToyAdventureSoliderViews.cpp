/*
 * Lets him choose soldiers and heal the wounded. Open creates the screen, stores its purpose and
 * shows the first tab, whose sliders write to SelectedSolider in the shared soldier models; the
 * buttons then send those choices, either to change the kinds or to attack a cell. The second tab
 * turns the same rows into counts of wounded and opens an alert where healing items are picked.
 * Rows and soldier models are matched by index throughout, so both lists must keep the same order
 * and length.
 */
#include "activities/games/toyadventure/ToyAdventureSoliderViews.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/items/ItemCards.h"

namespace ToyAdventure {

// ---- a kind of soldiers ----

class ToyAdventureSoliderSlider : public UIItem {
public:
    // Must be set before the slider moves, because the listener calls it without a check.
    Callback<int32_t> OnSelect;

    void Init(const ToyAdventureSoliderModel& model) {
        mName->SetText(Lang::GetString(std::string(model.Config->Name)));
        // The small picture has the config's icon name with a suffix: "x" becomes "x_small".
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(model.Config->Icon) + "_small"));
    }
    // Puts the row in its choosing form. It undoes ShowWounded, as the slider and the number of
    // wounded take turns in the same row.
    void ShowCount(int32_t count, int32_t max) {
        mWounded->SetActive(false);
        mSlider->SetActive(true);
        // The range goes first, so that the new count is set within its own limits and not those
        // of an earlier call.
        mSlider->SetSliderRange(0, max);
        mSlider->SetValue(count);
    }
    // Moves the slider alone and leaves the range as it is. OnSelect of the screen uses it to put
    // back a choice that was too high.
    void SetCount(int32_t count) { mSlider->SetValue(count); }
    void ShowWounded(int32_t wounded) {
        mSlider->SetActive(false);
        mWounded->SetActive(true);
        mWounded->SetText(wounded > 0 ? Lang::GetString("toyadventure_wounded", wounded) : "0");
    }

private:
    void OnBind(Binder& node) override {
        node("Top/m_nodeIcon", mIcon)("Top/NameText", mName)("WoundNum", mWounded)("Slider", mSlider);
    }
    void OnInitializeComponent() override {
        // The lambda reads OnSelect when the value changes, so the screen can assign it after the
        // row has been created.
        mSlider->SetValueChangeListener({this, [this](int32_t count) { OnSelect(count); }});
    }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mName, mWounded;
    Ref<SlideBarWithButton> mSlider;
};

namespace {

// ---- what heals faster ----

class ToyAdventureItemSelectCard : public UIItem {
public:
    int32_t Value() const { return mSlider->Value(); }
    const Ref<ItemInfo>& Item() const { return mItem; }
    void Binding(const Ref<ItemInfo>& item) {
        mItem = item;
        constexpr float cardSide = 88;
        mCard->SetContextScaleSize({cardSide, cardSide});
        mCard->SetContext(item);
        // The slider ends at the number that he owns, so the choice can't exceed his stock as it
        // was when the card was filled.
        mSlider->SetSliderRange(0, static_cast<int32_t>(item->Count.Value()));
        // Starts at zero, so an item is spent only if he moves its slider.
        mSlider->SetValue(0);
    }

private:
    void OnBind(Binder& node) override { node("mContainer", mCard)("Bar", mSlider); }

    Ref<ItemInfo> mItem;
    Ref<ItemCardWithNumber> mCard;
    Ref<SlideBarWithButton> mSlider;
};

class ToyAdventureSpeedUpCureView : public UIAlertBody {
public:
    // Receives one object for each chosen item, with its "uuid" and the number "n" to spend. The
    // array is never empty.
    Callback<SFSArray> OnSpeedUp;

private:
    void OnBind(Binder& node) override {
        node("Items", mItems)("ItemNotEnough", mNoItems);
        node("Bottom/SpeedUpBtn", &ToyAdventureSpeedUpCureView::OnClickSpeedUp);
    }
    void OnInitializeComponent() override {
        BagItemMgr& bag = Bag();
        RefList<ItemInfo> owned;
        // The loop walks the whole range, both ends included, which makes five ids. They must stay
        // consecutive, and their order is the order of the cards.
        constexpr int32_t plaster = 213728, toyHospital = 213732;  // cures, from the weakest to the strongest
        // The count is checked first, so an item is fetched only when he has some of it, and kinds
        // that he lacks get no card.
        for (int32_t id = plaster; id <= toyHospital; ++id)
            if (bag.GetItemCount(id) > 0) owned.push_back(bag.EnsureGetItemById(id));
        mCards = ShowItems<ToyAdventureItemSelectCard>(mItems, owned);
        mNoItems->SetActive(owned.empty());
    }
    void OnClickSpeedUp() {
        // No cards means that he owns none of these items. Cards with nothing chosen are a
        // different case and get their own message below.
        if (mCards.empty()) return ToastOf(Lang::TooFewOfThisItem);
        SFSArray spent;
        for (const Ref<ToyAdventureItemSelectCard>& card : mCards) {
            // Untouched sliders are skipped, so the array holds only items with a number of at
            // least 1.
            if (card->Value() < 1) continue;
            SFSObject item;
            item.PutUtfString("uuid", card->Item()->UUID);
            item.PutInt("n", card->Value());
            spent.AddSFSObject(item);
        }
        if (spent.Size() == 0) return ToastOf("bbs7");  // "Choose something first."
        // The callback belongs to this alert, so it runs before the alert is closed.
        OnSpeedUp(spent);
        CloseAlert();
    }

    Ref<Node> mItems, mNoItems;
    RefList<ToyAdventureItemSelectCard> mCards;
};

}  // namespace

// ---- the screen ----

ToyAdventureSoliderView::ToyAdventureSoliderView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

// The purpose and the cell must be stored before ShowTab, which picks the buttons and the slider
// limits by the purpose. The cell matters only for an attack, where OnClickAttack sends it.
void ToyAdventureSoliderView::Open(EnumToyAdventureSoliderViewType type, int32_t cell) {
    const Ref<ToyAdventureSoliderView> view = UIManager::CreateActionBarView<ToyAdventureSoliderView>();
    view->mViewType = type;
    view->mCell = cell;
    view->ShowTab(SoldiersTab);
}

void ToyAdventureSoliderView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("toyadventure14"));  // "Toy Soldiers"
}

void ToyAdventureSoliderView::OnBind(Binder& node) {
    node("Tab", mTabs)("Des", mDescription)("CountDown", mTimeLeft)("Rows/Viewport/Content/Solider", mSliderParent);
    node("Bottom/BtnConfirm", mConfirmButton, &ToyAdventureSoliderView::OnClickAdjust);
    node("Bottom/BtnAttack", mAttackButton, &ToyAdventureSoliderView::OnClickAttack);
    node("Bottom/BtnSpeedUp", mSpeedUpButton, &ToyAdventureSoliderView::OnClickSpeedUp);
}

void ToyAdventureSoliderView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    // "Toy Soldiers", "Wounded"
    mTabs->InitTabs({Lang::GetString("toyadventure14"), Lang::GetString("toyadventure42")});
    mTabs->onTabChanged.AddListener({this, &ToyAdventureSoliderView::ShowTab});
    for (const ToyAdventureSoliderModel& model : mActivity->SoliderDataProvider.SoliderModels) {
        const Ref<ToyAdventureSoliderSlider> row = AddSubitemToNode<ToyAdventureSoliderSlider>(mSliderParent);
        row->Init(model);
        // The size of mSliders before the insertion is the index of this row: 0 for the first, 1
        // for the second. The same number picks the model in OnSelect and RoomFor.
        row->OnSelect = {this, [this, kind = mSliders.size()](int32_t count) { OnSelect(kind, count); }};
        mSliders.push_back(row);
    }
    // A new end of the faster healing, for instance after items were spent, refreshes the line
    // without a call from the code that sent the request.
    mActivity->SoliderDataProvider.BuffEndTime.Subscribe({this, &ToyAdventureSoliderView::RefreshBuffMessage})
        .AddTo(Disposables());
}

void ToyAdventureSoliderView::RefreshBuffMessage() {
    const int32_t end = mActivity->SoliderDataProvider.BuffEndTime.Value();
    // An end in the past, or 0 when there has been none, hides the countdown.
    const bool isOn = TimeHelper::GetWorldTimestampInSec() < end;
    mTimeLeft->SetActive(isOn);
    if (!isOn) return;
    // "They heal faster until {0}."
    mTimeLeft->Pattern = Lang::GetString("toyadventure47", TimeHelper::GetLocalTimeHHMMSSString(end));
    // At the end the countdown calls this method again. If the end has been moved meanwhile, that
    // call starts a new countdown instead of hiding the line.
    mTimeLeft->Until(end, {this, &ToyAdventureSoliderView::RefreshBuffMessage});  // which hides it
}

// The first tab has one button according to the purpose of the screen, the second only the one for
// healing. Soldiers are shown at once from the data at hand, but the wounded are requested anew
// each time the tab is shown.
void ToyAdventureSoliderView::ShowTab(int32_t index) {
    mConfirmButton->SetActive(index == SoldiersTab && mViewType == EnumToyAdventureSoliderViewType::Adjust);
    mAttackButton->SetActive(index == SoldiersTab && mViewType == EnumToyAdventureSoliderViewType::Attack);
    mSpeedUpButton->SetActive(index == WoundedTab);
    if (index == SoldiersTab) return ShowSoldiers();
    const auto onWounded = [this] {
        // He may have gone back to the first tab before the reply came. Without this check the
        // late reply would turn the sliders there into numbers of wounded.
        if (mTabs->SelectedIndex() == WoundedTab) ShowWounded();
    };
    mActivity->SendGetAdventureHurtArmyPanelCmd({this, onWounded});
}

void ToyAdventureSoliderView::ShowSoldiers() {
    ToyAdventureSoliderDataProvider& soldiers = mActivity->SoliderDataProvider;
    // Taken once when the tab is shown. RoomFor and OnClickAdjust measure the choices against this
    // number, so they agree with the limits of the sliders.
    mSoldierCount = soldiers.CountAll();
    // "Your army has soldiers, tanks and planes.", "Choose how many there are of each."
    mDescription->SetText(Lang::GetString("toyadventure36") + "\n" + Lang::GetString("toyadventure37"));
    // The choices start from the army as it stands, and anything picked earlier is discarded. This
    // is done for the whole list before a slider is touched, because RoomFor reads the choices of
    // the other kinds.
    for (ToyAdventureSoliderModel& model : soldiers.SoliderModels) model.SelectedSolider = model.CurSolider;
    for (size_t i = 0; i < mSliders.size(); ++i) {
        const int32_t count = soldiers.SoliderModels[i].CurSolider;
        // With 10, 20 and 30 soldiers the sliders end at 10, 20 and 30 for an attack, as he can
        // send only what he has. When he adjusts, each ends at 60, since soldiers may change their
        // kind.
        mSliders[i]->ShowCount(count, mViewType == EnumToyAdventureSoliderViewType::Attack ? count : mSoldierCount);
    }
}

void ToyAdventureSoliderView::ShowWounded() {
    const ToyAdventureSoliderDataProvider& soldiers = mActivity->SoliderDataProvider;
    std::string text = Lang::GetString("toyadventure39", soldiers.CureSpeed);  // "{0} of the wounded get..."
    // The time of healing means something only while there are wounded, so otherwise just the
    // speed is shown.
    if (soldiers.HasWoundArmy())
        text += "\n" + Lang::GetString("toyadventure40",  // "All of them are back at {0}."
                                       TimeHelper::GetLocalTimeHHMMSSString(soldiers.CureEndTime));
    mDescription->SetText(text);
    for (size_t i = 0; i < mSliders.size(); ++i) mSliders[i]->ShowWounded(soldiers.SoliderModels[i].WoundSolider);
}

// When he adjusts the kinds, their sum can't exceed the number of his soldiers.
int32_t ToyAdventureSoliderView::RoomFor(size_t kind) const {
    const std::vector<ToyAdventureSoliderModel>& models = mActivity->SoliderDataProvider.SoliderModels;
    // Takes away what the other kinds have been given: of 60 soldiers with 20 and 30 chosen
    // elsewhere, 10 are left for this kind.
    int32_t room = mSoldierCount;
    for (size_t i = 0; i < models.size(); ++i)
        if (i != kind) room -= models[i].SelectedSolider;
    // Never below zero, so the result can be used as a count even if the other choices exceed the
    // total.
    return std::max(room, 0);
}

void ToyAdventureSoliderView::OnSelect(size_t kind, int32_t count) {
    const bool isAdjusting = mViewType == EnumToyAdventureSoliderViewType::Adjust;
    // With room for 10, a pull to 25 is cut to 10. An attack needs no such cut, as its sliders end
    // at the soldiers of their own kind.
    const int32_t selected = isAdjusting ? std::min(count, RoomFor(kind)) : count;
    mActivity->SoliderDataProvider.SoliderModels[kind].SelectedSolider = selected;
    // Puts the handle back to what was stored. Should that report a change again, the count
    // already equals the allowed one and the exchange ends there.
    if (selected < count) mSliders[kind]->SetCount(selected);
}

SFSArray ToyAdventureSoliderView::SelectedArmy() const {
    SFSArray army;
    for (const ToyAdventureSoliderModel& model : mActivity->SoliderDataProvider.SoliderModels) {
        // Kinds with nothing chosen are left out, so an empty array means that no soldier was
        // picked. OnClickAttack relies on this.
        if (model.SelectedSolider == 0) continue;
        SFSObject troop;
        troop.PutInt("t", static_cast<int32_t>(model.Id));
        troop.PutInt("n", model.SelectedSolider);
        army.AddSFSObject(troop);
    }
    return army;
}

void ToyAdventureSoliderView::OnClickAdjust() {
    int32_t selected = 0;
    for (const ToyAdventureSoliderModel& model : mActivity->SoliderDataProvider.SoliderModels)
        selected += model.SelectedSolider;
    // The sum must match exactly. OnSelect keeps it from growing too high, but lowering one kind
    // from 20 to 15 leaves 5 soldiers without a kind until he raises another.
    if (selected != mSoldierCount)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("toyadventure103")));  // "Choose a kind for each..."
    // Without soldiers both numbers are 0 and the check above passes. There is nothing to send
    // then, and the screen just closes.
    if (selected > 0) mActivity->SendAdventureAdjustSoldierCmd(SelectedArmy());
    Close();
}

void ToyAdventureSoliderView::OnClickAttack() {
    const SFSArray army = SelectedArmy();
    if (army.Size() == 0) return ToastOf("battle_choose_soldier_text");
    // The army was built before the screen closes and travels with the id of the cell that Open
    // was given.
    mActivity->SendAdventureFightCmd(mCell, army);
    Close();
}

void ToyAdventureSoliderView::OnClickSpeedUp() {
    if (!mActivity->SoliderDataProvider.HasWoundArmy()) return ToastOf("hospital_no_wounded");  // items would be lost
    const auto speedUp = [this](const SFSArray& items) {
        // When the callback runs, ShowWounded reads the provider again, so the numbers and the
        // time of healing are those it holds by then.
        mActivity->SendAdventureHurtSpeedCmd(items, {this, &ToyAdventureSoliderView::ShowWounded});
    };
    OpenAlert<ToyAdventureSpeedUpCureView>()->OnSpeedUp = {this, speedUp};
}

}  // namespace ToyAdventure
