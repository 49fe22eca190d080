#include "city/research/ScienceQueueHandler.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/queues/QueueSystem.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceController.h"
#include "engine/text/Parse.h"

int32_t ScienceQueueHandler::GetSpeedUpFreeTime() { return CommonScienceDataProvider::GetTechFreeTime(); }
std::string ScienceQueueHandler::GetNotifyContent() { return Lang::GetString(105660); }  // "Your research is finished."
Ptr<BuildingLogic> ScienceQueueHandler::GetAssociateLogic() { return ScienceController::InstituteLogic(); }

void ScienceQueueHandler::OnQueueDataUpdate(const SFSObject& record) {
    ProgressBarExtraInfo.clear();
    // If the record has all three keys, "itemId" is the item that sped it up. Our server always sends both times, so
    // that "count" decides.
    const bool namesAnItem =
        record.ContainsKey("count") && record.ContainsKey("updateTime") && record.ContainsKey("startTime");
    if (!namesAnItem && record.ContainsKey("itemId")) {
        // If the last one still awaits its end, that has come, as another one runs there: only its level is missing.
        const Ptr<ScienceModel> last = Systems().Science()->ScienceCollectionData.Find(NumberOrZero(mScienceId));
        if (last && last->IsEnding && mScienceId != record.EnsureGetUtfString("itemId"))
            Systems().Science()->DataParser().RequestScienceUpgradeCmd(mScienceId, TargetQueue.Uuid);
        mScienceId = record.EnsureGetUtfString("itemId");
        if (const auto row = ScienceConfig::GetDataById(record.EnsureGetInt("itemId")))
            ProgressBarExtraInfo = Lang::GetString(row->Name);
    }
    if (CanAttachHandlerToBuilding(ScienceController::Institute())) ShowAtInstitute(&TargetQueue);
}

// Its new level comes after the replies to "queue.finish" and "science.upgrade". Until then nobody may pay for that.
// After a speed-up the level is there already, and OnNetBackFinish has cleared the id.
void ScienceQueueHandler::OnQueueTickFinish() { MarkEnding(true); }

// He can order the research again. The id stays, as the reply may only be late.
void ScienceQueueHandler::OnFinishRefused() { MarkEnding(false); }

void ScienceQueueHandler::MarkEnding(bool isEnding) {
    if (Ptr<ScienceSystem> science = Systems().Science())  // none when a logout ends the request
        science->MarkEnding(mScienceId, isEnding);
}

void ScienceQueueHandler::OnQueueSpeedUp(const SFSObject& reply) {
    if (reply.EnsureGetBool("finished"))
        Systems().Science()->DataParser().ParseScienceDataFromCmd(reply.GetSFSObject("itemObj"));
}

void ScienceQueueHandler::OnNetBackFinish(bool isSpeedUpFinish) {
    if (!isSpeedUpFinish) MarkEnding(true);  // if the reply is late, that has been taken back
    ScienceSystem& science = *Systems().Science();
    const std::string ended = std::exchange(mScienceId, "");
    if (!isSpeedUpFinish && !ended.empty()) science.DataParser().RequestScienceUpgradeCmd(ended, TargetQueue.Uuid);
    science.NotifyDataChanged();
    ShowAtInstitute(OtherBusyQueue());
}

void ScienceQueueHandler::OnQueueCancel(const SFSObject&) {
    ScienceSystem& science = *Systems().Science();
    const int32_t id = NumberOrZero(std::exchange(mScienceId, ""));
    if (Ptr<ScienceModel> model = science.ScienceCollectionData.Find(id)) model->FinishTime = 0;
    science.NotifyDataChanged();
    if (Ptr<QueueInfo> otherQueue = OtherBusyQueue())
        ShowAtInstitute(otherQueue);  // otherwise it keeps this queue, now empty
}

Ptr<QueueInfo> ScienceQueueHandler::OtherBusyQueue() const {
    return Queues().TryGetQueueByFilter([this](QueueInfo& queue) {
        return queue.Type == EnumQueueType::SCIENCE && &queue != &TargetQueue && queue.LeftTimeSeconds.Value() > 0;
    });
}

// Detaching and ticking first ends the building's old bar.
void ScienceQueueHandler::ShowAtInstitute(Ptr<QueueInfo> queue) {
    Ptr<BuildingModel> institute = ScienceController::Institute();
    if (!institute) return;
    ModelQueueAttacher& attacher = Systems().Building()->QueueAttacher();
    attacher.DetachQueueFromBuilding(*institute);
    if (Ptr<BuildingLogic> logic = GetAssociateLogic()) logic->TriggerTickJobTick();
    if (queue) attacher.AttachQueueUuidToBuilding(*institute, queue->Uuid);
}
