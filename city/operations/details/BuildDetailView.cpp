#include "city/operations/details/BuildDetailView.h"

#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/queues/QueueSystem.h"
#include "ui/ViewParts.h"

namespace {

constexpr float detailRowHeight = 56;

// The texts of the left button and its question. The first matching line is used.
struct CancelTexts {
    EnumQueueType Queue;
    EnumBuildingStates State;  // none: any
    const char *Button, *Question;
    bool AsksTwice = false;
};

constexpr const char *packButton = "w10123", *packQuestion = "w10127";  // "Pack up", "Pack this building into..."

CancelTexts CancelTextsOf(EnumQueueType queue, EnumBuildingStates state) {
    using enum EnumQueueType;
    using enum EnumBuildingStates;
    static constexpr CancelTexts lines[] = {
        {BUILDING, Building, "135002", "135007", true},   // "Cancel building", "Cancel what is being built?"
        {BUILDING, Upgrading, "135000", "135005", true},  // "Cancel upgrade", "Cancel this upgrade?"
        {BUILDING, None, packButton, packQuestion, true},
        {SOLDIER, None, "135001", "135006", true},  // "Cancel training", "Cancel this training?"
        {RIDE_SOLDIER, None, "135001", "135006", true},
        {BOW_SOLDIER, None, "135001", "135006", true},
        {CAR_SOLDIER, None, "135001", "135006", true},
        {WAR_FORT, None, "135002", "135007"},
        {HOSPITAL, None, "135004", "165419"},                      // "Cancel healing", "Cancel the healing?"
        {SCIENCE, None, "135003", "135008"},                       // "Cancel research", "Cancel this research?"
        {BUILDING_PACK, Packing, "w10128", "w10126"},              // "Stop packing", "Stop moving this building?"
        {BUILDING_PACK, UnPacking, "build_put_cancel", "w10126"},  // "Stop moving this building?"
        {BUILDING_PACK, None, packButton, "w10126"},
        {SOLDIER_UPGRADE, None, packButton, packQuestion},  // a promotion can't be cancelled
        {AIR_EQUIP_MAKING, None, "119510", "119511"},       // "Cancel making", "Cancel the making of this equipment?"
        // Like BUILDING, but for the factory. Live servers may send it.
        {BUILDING_EXCLUSIVE, Building, "135002", "135007"},
        {BUILDING_EXCLUSIVE, None, "newcity_factory_starup_cancel", "newcity_factory_starup_cancel2"},
    };
    for (const CancelTexts& line : lines)
        if (line.Queue == queue && (line.State == None || line.State == state)) return line;
    // Used for all others, although it mentions training and packing.
    return {queue, state, "135001", packQuestion};  // "Cancel training"
}

// Null if the building can be packed. A hospital's queue that neither is idle nor runs has expired.
Ptr<QueueInfo> QueueToCancel(const BuildingModel& model) {
    Ptr<QueueInfo> queue = ModelQueueAttacher::QueueOf(model);
    if (!queue || queue->State.CurState() == EnumQueueState::Idle) return nullptr;
    return queue->Type == EnumQueueType::HOSPITAL && !queue->IsRunning() ? nullptr : queue;
}

class BuildDetailTitleItem : public UIItem {
public:
    void SetData(const BuildDetailItemData& data) {
        if (!data.Prison) return mTitle->SetText(data.Line.Name);
        // "The prison gives no bonus at present"
        const Callback<> showOver(this, [this] { mTitle->SetText(Lang::GetString(161558)); });
        if (data.Prison->EffectEndTimestamp <= TimeHelper::GetWorldTimestampInSec()) return showOver();
        mTitle->Pattern = Lang::GetString(162311) + "{0}";  // "Bonus ends in "
        mTitle->Until(data.Prison->EffectEndTimestamp, showOver);
    }

private:
    void OnBind(Binder& node) override { node("Title", mTitle); }

    Ref<CountdownLabel> mTitle;
};

class BuildDetailItem : public InfoDetailCell, public IDetailsAppendItem, public IDetailsCustomCell {
public:
    RefList<UIItem> GetAppendItemList(Ptr<Node> parent) override {
        if (Data().Line.Tips.empty()) return {};
        const auto help = AddSubitemToNode<InfoDetailsBtnItem>(parent);
        help->SetData(ButtonStyleEnum::IconButtonSquareSmallHelp, InfoDetailsBtnItem::EnumType::en50X50,
                      [tips = Data().Line.Tips] { GameHelpSpec::ShowHelpTips(tips); });
        return {help};
    }

    Ref<UIItem> GetCustomCell(Ptr<Node> parent) override {
        if (Data().Line.DisplayType != BuffLineDisplayType::Title) return nullptr;
        const auto title = AddSubitemToNode<BuildDetailTitleItem>(parent);
        title->SetData(Data());
        return title;
    }

private:
    const BuildDetailItemData& Data() const { return static_cast<const BuildDetailItemData&>(*mRow); }
};

}  // namespace

std::string BuildDetailItemData::GetValueStr() const {
    const std::string added = Line.GetBuffValueString();
    const std::string suffix = added.empty() ? "" : "<color=#4AFF52FF>" + added + "</color>";
    switch (Line.DisplayType) {
        case BuffLineDisplayType::Percent: return Line.GetBasicValueString() + "%" + suffix;
        case BuffLineDisplayType::Time:
            return TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(Line.BasicValue));
        case BuffLineDisplayType::UnLockText: return "<color=#FF0500FF>" + Line.GetBasicValueString() + "</color>";
        case BuffLineDisplayType::Title: return Line.Name;
        default: return Line.GetBasicValueString() + suffix;
    }
}

void BuildDetailView::OnBind(Binder& node) {
    BuildFocusView::OnBind(node);
    node("Sheet/m_nextMsgLabel", mBuildSummary);
    node("Sheet/ListTitle", mListTitle);
    node("Sheet/m_infoList", mDetails);
    node("Sheet/m_btnNode/btn_left", mLeftButton, &BuildDetailView::OnCancelOrPack);
    node("Sheet/m_btnNode/btn_right",
         [this] { Systems().BuildOperation()->DetailHandler.ShowMoreDetailView(mTargetLogic); });
}

void BuildDetailView::ShowBuildDetail(Ptr<BuildingLogic> logic, const RefList<BuildDetailItemData>& dataList) {
    mTargetLogic = logic;
    const BuildingModel& model = *logic->BModel();
    CloseWithBuilding(*this, logic);
    mName->SetText(Format("{0} {1}", model.DisplayName(), BuildingUtils::GetBuildLevelDisplayText(model.Level)));
    mBuildSummary->SetText(model.Config ? Lang::GetString(model.Config->Description) : "");
    mListTitle->SetActive(!dataList.empty());
    FitList(mDetails, dataList.size(), detailRowHeight);
    ShowRows<BuildDetailItem>(mDetails, dataList);

    Ptr<QueueInfo> queue = QueueToCancel(model);
    mHadJob = bool(queue);
    mLeftButton->SetActive(BuildOperationDetailHandler::IsBusy(model) || model.Recyclable());
    mLeftButton->SetButtonText(
        Lang::GetString(queue ? CancelTextsOf(queue->Type, logic->StateMgr.CurState()).Button : packButton));
    FocusOn(logic);
}

void BuildDetailView::OnCancelOrPack() {
    const Ref<BuildingModel> model = mTargetLogic ? mTargetLogic->BModel() : nullptr;
    if (!model) return;
    if (IsButtonOutdated(*model)) return Close();
    Ptr<QueueInfo> queue = QueueToCancel(*model);
    if (!queue) return Systems().BuildOperation()->DetailHandler.ProcessBuildingPack(model);
    if (queue->Type == EnumQueueType::SOLDIER_UPGRADE && queue->IsRunning())
        return void(UIManager::CreateConfirmAlert(Lang::GetString(165707)));  // "This building can't be packed..."
    AskToCancel(*queue);
}

bool BuildDetailView::IsButtonOutdated(const BuildingModel& model) const {
    // While its queue isn't known, it may be at work, and must not be packed.
    if (!model.QueueUUid.empty() && !ModelQueueAttacher::QueueOf(model)) return true;
    Ptr<QueueInfo> queue = QueueToCancel(model);
    if (mHadJob != bool(queue)) return true;
    return queue ? queue->IsInCollectState() : !model.Recyclable();  // a finished product can't be cancelled
}

void BuildDetailView::AskToCancel(const QueueInfo& queue) {
    const CancelTexts texts = CancelTextsOf(queue.Type, mTargetLogic->StateMgr.CurState());
    const Callback<> cancel(this, [this, uuid = queue.Uuid] { CancelJob(uuid); });
    // "You may not get back all that it cost. Cancel..."
    const Callback<> askAgain(this, [cancel] { UIManager::CreateConfirmAlert(Lang::GetString(102195), cancel); });
    UIManager::CreateConfirmAlert(Lang::GetString(texts.Question), texts.AsksTwice ? askAgain : cancel);
}

void BuildDetailView::CancelJob(const std::string& queueUuid) {
    Queues().CancelQueue(queueUuid);
    Close();
}
