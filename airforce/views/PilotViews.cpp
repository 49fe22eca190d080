/*
 * Draws pilots wherever they appear: in a plane's seats, in crew combinations, in the list of
 * owned pilots, in the handbook and as rewards. AirplanePilotCell is the common card:
 * SetConfigCell fills it and TakeTaps decides whether it reacts. The derived cells add what a tap
 * does or when the card is grey. AirplanePilotPanel puts a plane's slots into cells that follow
 * each slot's pilot and lock, and opens the combinations from its clue button.
 */
#include "airforce/views/PilotViews.h"

#include "airforce/views/PlaneViewParts.h"
#include "engine/text/Parse.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/windows/UITitleAlertView.h"

namespace {

class PilotInfoView : public UIItem {
public:
    void SetData(const PilotConfigLine& config) {
        // Not tappable, since a tap on such a cell opens this same alert again.
        AddSubitemToNode<CombinationPilotCell>(mPilot)->SetData(config, /*touchEnabled=*/false);
        mAttack->SetText(std::to_string(config.Atk));
        mDefense->SetText(std::to_string(config.Def));
        mSpeed->SetText(std::to_string(config.Speed));
    }

private:
    void OnBind(Binder& node) override {
        node("NodePilot", mPilot)("Points/NodeAttack/Value", mAttack);
        node("Points/NodeDefense/Value", mDefense)("Points/NodeSpeed/Value", mSpeed);
    }

    Ref<Node> mPilot;
    Ref<StyledText> mAttack, mDefense, mSpeed;
};

// The slot holds its plane weakly. If the plane is gone, the slot counts as someone else's, and no
// add mark is shown.
bool IsOwn(const AirplanePilotSlotInfo& slot) {
    const Ref<AirplaneInfo> plane = slot.Airplane.Lock();
    return plane && PlaneViews::Air().AirplaneCtl().IsMyAirplane(*plane);
}

class AirplanePilotSlot : public AirplanePilotCell {
public:
    void SetData(const Ref<AirplanePilotSlotInfo>& slot, const Callback<Ref<AirplanePilotSlotInfo>>& clickAction) {
        // Drops the subscriptions of an earlier slot, which would otherwise go on drawing into
        // this cell.
        ClearDisposable();
        TakeTaps([=] { clickAction(slot); });
        // The slot is captured raw because this callback is handed to the slot's own properties; a
        // Ref would let the slot keep itself alive. The tap action above holds a Ref to it
        // meanwhile.
        const auto show = [this, slot = slot.Raw()] {
            const Ref<PilotInfo> pilot = slot->Info.Value();
            const bool isOpen = slot->IsUnlock.Value();
            SetConfigCell(pilot ? pilot->Config : nullptr);
            mLock->SetActive(!isOpen);
            // The mark invites the player to seat a pilot, so the slot must be open, empty and on
            // his own plane.
            mAddMark->SetActive(isOpen && !pilot && IsOwn(*slot));
        };
        slot->Info.Subscribe({this, show}).AddTo(Disposables());
        slot->IsUnlock.Subscribe({this, show}).AddTo(Disposables());
    }
};

// ---- combinations ----

class AirplanePilotCombinationCell : public UIItem {
public:
    // The index counts from 0 and the title from 1. Group lists config ids split by commas; an id
    // without a config row is left out, so fewer cards may appear than ids.
    void SetData(const Pilot_GroupConfigLine& group, int index, const AirplaneInfo& plane) {
        mTitle->SetText(Lang::GetString("rts_name_995222") + std::to_string(index + 1));  // "Crew #"
        mSkill->SetText(Lang::GetString(group.Desc, Format("{0}%", group.Value)));
        std::vector<const PilotConfigLine*> kinds;
        for (int32_t id : ParseNumbers(group.Group, ','))
            if (const auto kind = PilotConfig::GetDataById(id)) kinds.push_back(kind.Raw());
        const RefList<PilotInfo> seated = plane.GetPilotInfoList();
        ShowItems<CombinationPilotCell>(mPilots, kinds, [&](CombinationPilotCell& cell, const PilotConfigLine* kind) {
            cell.SetData(*kind, /*touchEnabled=*/true);
            // A pilot is grey unless one of his kind is seated in this plane. SpecId is the kind;
            // a pilot's own Id would not match the config.
            cell.SetGray(std::ranges::none_of(seated, [=](const auto& pilot) { return pilot->SpecId == kind->Id; }));
        });
    }

private:
    void OnBind(Binder& node) override { node("mlabelSuit", mTitle)("PilotList", mPilots)("mLabelSkillDes", mSkill); }

    Ref<StyledText> mTitle, mSkill;
    Ref<Node> mPilots;
};

class AirplanePilotCombinationView : public UIAlertBody {
public:
    void SetData(const Ref<AirplaneInfo>& plane) {
        // The plane is captured by copy, as the table may ask for rows after this method has
        // returned.
        ShowRows<AirplanePilotCombinationCell>(
            mCombinations, plane->GetPilotGroupConfigList(),
            [=](AirplanePilotCombinationCell& cell, const Pilot_GroupConfigLine* group, int index) {
                cell.SetData(*group, index, *plane);
            });
    }

private:
    void OnBind(Binder& node) override { node("GroupTableView", mCombinations); }

    Ref<TableView> mCombinations;
};

// ---- pages ----

class AfCenterPilotView : public UIItem {
    void OnBind(Binder& node) override { node("ItemTableView", mGrid)("LblNone", mEmptyHint); }

    // Read again at each show, so pilots gained or lost since then appear. The handbook below
    // builds its list once instead, as the kinds come from config; only its grey state is looked
    // up when a row is drawn.
    void OnShow() override {
        RefList<PilotInfo> pilots = PlaneViews::Air().PilotCtl.Pilots.Items();
        SortByKey(pilots, [](const Ref<PilotInfo>& pilot) { return pilot->Id; });
        mGrid->SetCards(pilots);
        mEmptyHint->SetActive(pilots.empty());
    }

    Ref<AfCardGrid> mGrid;
    Ref<Node> mEmptyHint;
};

class AfHandBookPilotCell : public CombinationPilotCell {
public:
    AfHandBookPilotCell() { SetAsset("airplanesystem/prefab/afhandbookpilotcell.assetbundle"); }
};

class AfPilotHandBookPanel : public UIItem {
    void OnBind(Binder& node) override { node("ItemTableView", mPilotKinds); }

    void OnInitializeComponent() override {
        std::vector<const PilotConfigLine*> kinds;
        for (const PilotConfigLine& kind : PilotConfig::DataList()) kinds.push_back(&kind);
        ShowRows<AfHandBookPilotCell>(mPilotKinds, kinds, [](AfHandBookPilotCell& cell, const PilotConfigLine* kind) {
            cell.SetData(*kind, /*touchEnabled=*/true);
            cell.SetGray(!PlaneViews::Air().PilotCtl.IsHavePilotByConfigId(kind->Id));
        });
    }

    Ref<TableView> mPilotKinds;
};

}  // namespace

void ShowAfPilotInfoSimpleAlert(const PilotConfigLine& config) {
    OpenAlert<UITitleAlertView>()->ShowContent<PilotInfoView>(Lang::GetString(config.Name))->SetData(config);
}

// The page classes are local to this file, so other code gets them through these functions as
// plain UIItems.
Ref<UIItem> NewAfCenterPilotView() { return Make<AfCenterPilotView>(); }
Ref<UIItem> NewAfPilotHandBookPanel() { return Make<AfPilotHandBookPanel>(); }

// ---- cards ----

void AirplanePilotCell::OnBind(Binder& node) {
    node("SprPilotIcon", mIcon)("SprSelect", mSelectedMark)("SprLock", mLock);
    node("SprAdd", mAddMark)("NamePlate", mNamePlate)("NamePlate/Name", mName);
    // Reads mOnTap at the time of the tap, so that TakeTaps can replace the action after binding.
    node("NodeButton", mButton, [this] { mOnTap(); });
}

// Null stands for an empty seat and hides both the icon and the name plate. A config without an
// icon still shows its name.
void AirplanePilotCell::SetConfigCell(Ptr<const PilotConfigLine> config) {
    mConfig = config;
    const std::string icon(config ? config->Icon : "");
    mIcon->SetActive(!icon.empty());
    if (!icon.empty()) mIcon->SetHotImageId(icon);
    mNamePlate->SetActive(config != nullptr);
    if (config) mName->SetText(Lang::GetString(config->Name));
}

void AirplanePilotCell::SetGray(bool gray) { ImageExtension::SetGrayForUI(mIcon, gray); }

void AirplanePilotCell::TakeTaps(Callback<> action) {
    // Without an action the button is hidden, so the cell takes no taps. The test must come before
    // the move, which may leave the action empty.
    mButton->SetActive(static_cast<bool>(action));
    mOnTap = std::move(action);
}

// Call it after SetConfigCell, which shows the plate again for any config.
void AirplanePilotCell::HideName() { mNamePlate->SetActive(false); }

// As a reward: his number stands where his name would be.
void CombinationPilotCell::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    SetConfigCell(PilotConfig::GetDataById(ctx->Id));
    HideName();
}

void CombinationPilotCell::SetData(const PilotConfigLine& config, bool touchEnabled) {
    // Only the address is passed on, and a later tap reads it, so the config must outlive the
    // cell.
    SetConfigCell(&config);
    TakeTaps(touchEnabled ? Callback<>(this, &CombinationPilotCell::OnDefaultClickedHandler) : nullptr);
}

void CombinationPilotCell::OnDefaultClickedHandler() {
    if (mConfig) ShowAfPilotInfoSimpleAlert(*mConfig);
}

void TablePilotCell::SetClickEnable(bool value) {
    // OnClickAction is read at each tap, so it may be set before or after this call.
    TakeTaps(value ? Callback<>(this, [this] { OnClickAction(this); }) : nullptr);
}

// ---- the seats ----

void AirplanePilotPanel::SetData(const Ref<AirplaneInfo>& plane, Callback<Ref<AirplanePilotSlotInfo>> clickAction) {
    // Kept for OnClickClue, which needs the plane after this call.
    mPlane = plane;
    SetTitle(Lang::GetString("airplane_pilot"));
    // A plane without combinations gets no clue button, so the alert is not opened with an empty
    // list.
    mClueButton->SetActive(!plane->GetPilotGroupConfigList().empty());
    ShowItems<AirplanePilotSlot>(
        NodeCenter(), plane->GetPilotSlotInfoList(),
        [&](AirplanePilotSlot& cell, const Ref<AirplanePilotSlotInfo>& slot) { cell.SetData(slot, clickAction); });
}

void AirplanePilotPanel::OnClickClue() { OpenAlert<AirplanePilotCombinationView>()->SetData(mPlane); }
