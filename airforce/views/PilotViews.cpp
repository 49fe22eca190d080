#include "airforce/views/PilotViews.h"

#include "airforce/views/PlaneViewParts.h"
#include "engine/text/Parse.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/windows/UITitleAlertView.h"

namespace {

class PilotInfoView : public UIItem {
public:
    void SetData(const PilotConfigLine& config) {
        AddSubitemToNode<CombinationPilotCell>(mNodePilot)->SetData(config, /*touchEnabled=*/false);
        mAttack->SetText(std::to_string(config.Atk));
        mDefense->SetText(std::to_string(config.Def));
        mSpeed->SetText(std::to_string(config.Speed));
    }

private:
    void OnBind(Binder& node) override {
        node("NodePilot", mNodePilot)("Points/NodeAttack/Value", mAttack);
        node("Points/NodeDefense/Value", mDefense)("Points/NodeSpeed/Value", mSpeed);
    }

    Ref<Node> mNodePilot;
    Ref<StyledText> mAttack, mDefense, mSpeed;
};

bool IsOwn(const AirplanePilotSlotInfo& slot) {
    const Ref<AirplaneInfo> plane = slot.Airplane.Lock();
    return plane && PlaneViews::Air().AirplaneCtl().IsMyAirplane(*plane);
}

class AirplanePilotSlot : public AirplanePilotCell {
public:
    void SetData(const Ref<AirplanePilotSlotInfo>& slot, const Callback<Ref<AirplanePilotSlotInfo>>& clickAction) {
        ClearDisposable();
        TakeTaps([=] { clickAction(slot); });
        const auto show = [this, slot = slot.Raw()] {
            const Ref<PilotInfo> pilot = slot->Info.Value();
            const bool isOpen = slot->IsUnlock.Value();
            SetConfigCell(pilot ? pilot->Config : nullptr);
            mSprLock->SetActive(!isOpen);
            mSprAdd->SetActive(isOpen && !pilot && IsOwn(*slot));
        };
        slot->Info.Subscribe({this, show}).AddTo(Disposables());
        slot->IsUnlock.Subscribe({this, show}).AddTo(Disposables());
    }
};

// ---- combinations ----

class AirplanePilotCombinationCell : public UIItem {
public:
    void SetData(const Pilot_GroupConfigLine& group, int index, const AirplaneInfo& plane) {
        mLabelSuit->SetText(Lang::GetString("rts_name_995222") + std::to_string(index + 1));  // "Crew #"
        mLabelSkillDes->SetText(Lang::GetString(group.Desc, Format("{0}%", group.Value)));
        std::vector<const PilotConfigLine*> kinds;
        for (int32_t id : ParseNumbers(group.Group, ','))
            if (const auto kind = PilotConfig::GetDataById(id)) kinds.push_back(kind.Raw());
        const RefList<PilotInfo> seated = plane.GetPilotInfoList();
        ShowItems<CombinationPilotCell>(
            mPilotList, kinds, [&](CombinationPilotCell& cell, const PilotConfigLine* kind) {
                cell.SetData(*kind, /*touchEnabled=*/true);
                cell.SetGray(
                    std::ranges::none_of(seated, [=](const auto& pilot) { return pilot->SpecId == kind->Id; }));
            });
    }

private:
    void OnBind(Binder& node) override {
        node("mlabelSuit", mLabelSuit)("PilotList", mPilotList)("mLabelSkillDes", mLabelSkillDes);
    }

    Ref<StyledText> mLabelSuit, mLabelSkillDes;
    Ref<Node> mPilotList;
};

class AirplanePilotCombinationView : public UIAlertBody {
public:
    void SetData(const Ref<AirplaneInfo>& plane) {
        ShowRows<AirplanePilotCombinationCell>(
            mGroupTableView, plane->GetPilotGroupConfigList(),
            [=](AirplanePilotCombinationCell& cell, const Pilot_GroupConfigLine* group, int index) {
                cell.SetData(*group, index, *plane);
            });
    }

private:
    void OnBind(Binder& node) override { node("GroupTableView", mGroupTableView); }

    Ref<TableView> mGroupTableView;
};

// ---- pages ----

class AfCenterPilotView : public UIItem {
    void OnBind(Binder& node) override { node("ItemTableView", mGrid)("LblNone", mLblNone); }

    void OnShow() override {
        RefList<PilotInfo> pilots = PlaneViews::Air().PilotCtl.Pilots.Items();
        SortByKey(pilots, [](const Ref<PilotInfo>& pilot) { return pilot->Id; });
        mGrid->SetCards(pilots);
        mLblNone->SetActive(pilots.empty());
    }

    Ref<AfCardGrid> mGrid;
    Ref<Node> mLblNone;
};

class AfPilotHandBookPanel : public UIItem {
    void OnBind(Binder& node) override { node("ItemTableView", mTable); }

    void OnInitializeComponent() override {
        std::vector<const PilotConfigLine*> kinds;
        for (const PilotConfigLine& kind : PilotConfig::DataList()) kinds.push_back(&kind);
        ShowRows<CombinationPilotCell>(mTable, kinds, [](CombinationPilotCell& cell, const PilotConfigLine* kind) {
            cell.SetData(*kind, /*touchEnabled=*/true);
            cell.SetGray(!PlaneViews::Air().PilotCtl.IsHavePilotByConfigId(kind->Id));
        });
    }

    Ref<TableView> mTable;
};

}  // namespace

void ShowAfPilotInfoSimpleAlert(const PilotConfigLine& config) {
    OpenAlert<UITitleAlertView>()->ShowContent<PilotInfoView>(Lang::GetString(config.Name))->SetData(config);
}

Ref<UIItem> NewAfCenterPilotView() { return Make<AfCenterPilotView>(); }
Ref<UIItem> NewAfPilotHandBookPanel() { return Make<AfPilotHandBookPanel>(); }

// ---- cards ----

void AirplanePilotCell::OnBind(Binder& node) {
    node("SprPilotIcon", mSprPilotIcon)("SprSelect", mSprSelect)("SprLock", mSprLock);
    node("SprAdd", mSprAdd);
    node("NodeButton", mNodeButton, [this] { mOnTap(); });
}

void AirplanePilotCell::SetConfigCell(Ptr<const PilotConfigLine> config) {
    mConfig = config;
    const std::string icon(config ? config->Icon : "");
    mSprPilotIcon->SetActive(!icon.empty());
    if (!icon.empty()) mSprPilotIcon->SetHotImageId(icon);
}

void AirplanePilotCell::SetGray(bool gray) { ImageExtension::SetGrayForUI(mSprPilotIcon, gray); }

void AirplanePilotCell::TakeTaps(Callback<> action) {
    mNodeButton->SetActive(static_cast<bool>(action));
    mOnTap = std::move(action);
}

void CombinationPilotCell::SetData(const PilotConfigLine& config, bool touchEnabled) {
    SetConfigCell(&config);
    TakeTaps(touchEnabled ? Callback<>(this, &CombinationPilotCell::OnDefaultClickedHandler) : nullptr);
}

void CombinationPilotCell::OnDefaultClickedHandler() {
    if (mConfig) ShowAfPilotInfoSimpleAlert(*mConfig);
}

void TablePilotCell::SetClickEnable(bool value) {
    TakeTaps(value ? Callback<>(this, [this] { OnClickAction(this); }) : nullptr);
}

// ---- the seats ----

void AirplanePilotPanel::SetData(const Ref<AirplaneInfo>& plane, Callback<Ref<AirplanePilotSlotInfo>> clickAction) {
    mPlaneInfo = plane;
    SetTitle(Lang::GetString("airplane_pilot"));
    mBtnClue->SetActive(!plane->GetPilotGroupConfigList().empty());
    ShowItems<AirplanePilotSlot>(
        NodeCenter(), plane->GetPilotSlotInfoList(),
        [&](AirplanePilotSlot& cell, const Ref<AirplanePilotSlotInfo>& slot) { cell.SetData(slot, clickAction); });
}

void AirplanePilotPanel::OnClickClue() { OpenAlert<AirplanePilotCombinationView>()->SetData(mPlaneInfo); }
