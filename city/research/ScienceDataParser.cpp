// The requests and replies of research. The class is in ScienceSystem.h.

#include "airforce/core/AirforceSystem.h"
#include "airforce/core/fittings/AfScience.h"
#include "alliance/core/AllianceSystem.h"
#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "app/localization/Lang.h"
#include "city/queues/QueueSystem.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceSystem.h"
#include "city/resources/ResourceSystem.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/power/PlayerPowerCtrl.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"

namespace {

Command ResearchCommand(const char* name, int32_t scienceID) {
    return Command(name).PutUtfString("itemId", std::to_string(scienceID));
}

void PlayResearchSound(const char* name) { Systems().Audio()->PlayUIAudio(name); }

void AskForBigBookSkills() { Systems().Airforce()->AfScienceDataProvider.RequestBigBookSkillData(); }

void TellLevel(const ScienceModel& now) {
    // "{0} has reached level {1}."
    UIManager::CreateToast(Lang::GetString(121985, now.GetName(), now.Level), "science_icon");
}

void OnLevelChanged(const ScienceModel& before, const ScienceModel& now) {
    if (now.GrantsEffects()) GameEffects().HandleScienceUpgrade(before.Para1, before.Para2, now.Para1, now.Para2);
    TellLevel(now);
}

void TakeOver(const ScienceModel& before, ScienceModel& now, bool hasEnded) {
    // Another one may have run out meanwhile, whose own reply has yet to come.
    if (!hasEnded && now.Level == before.Level) now.IsEnding = before.IsEnding;
    if (before.Para1 != now.Para1 || before.Para2 != now.Para2) OnLevelChanged(before, now);
}

}  // namespace

// ---- requests. Those that spend something wait, so that a second press doesn't pay for a second level ----

void ScienceDataParser::RequestScienceDataInitCmd() {
    Command("science.data.init").Send({this, &ScienceDataParser::OnAllResearch});
}

void ScienceDataParser::RequestScienceResearchCmd(int32_t scienceID, int32_t gold) {
    ResearchCommand("science.research", scienceID)
        .PutInt("gold", gold)
        .Waiting()
        .Send({this, &ScienceDataParser::OnResearchBegun});
}

void ScienceDataParser::RequestScienceDirectlyCmd(int32_t scienceID, int32_t gold) {
    ResearchCommand("science.directly", scienceID)
        .PutInt("show_gold", gold)  // the price that he was shown
        .Waiting()
        .Send({this, &ScienceDataParser::OnResearchBought});
}

void ScienceDataParser::RequestScienceDirectlyUsePoint(int32_t scienceID) {
    ResearchCommand("science.directly.use.point", scienceID)
        .Waiting()
        .Send({this, &ScienceDataParser::OnResearchBought});
}

void ScienceDataParser::RequestScienceUpgradeCmd(const std::string& scienceID, const std::string& queueUuid,
                                                 bool asksAgain) {
    // After a refusal or a time-out he can order the research again.
    const auto giveUp = [this, scienceID] { mParentSystem.MarkEnding(scienceID, /*isEnding=*/false); };
    const auto askAgain = [=, this] { RequestScienceUpgradeCmd(scienceID, queueUuid, /*asksAgain=*/false); };
    Command command = Command("science.upgrade")
                          .PutUtfString("itemId", scienceID)
                          .PutUtfString("uuid", queueUuid)
                          .OnNoReply({this, giveUp});
    if (asksAgain)
        Queues().AskAgainIfRefused(command, {this, askAgain});  // also if the next one runs there by then
    else
        command.OnRefused({this, giveUp});
    command.Send({this, &ScienceDataParser::ParseScienceDataFromCmd});
}

// ---- replies ----

// The effects of these researches aren't applied here: they came with the login.
void ScienceDataParser::OnAllResearch(const SFSObject& reply) {
    const ScienceModelCollection old = mParentSystem.ScienceCollectionData;
    mParentSystem.ScienceCollectionData.ParseScience(reply);
    for (const Ref<ScienceModel>& now : mParentSystem.ScienceCollectionData.Sciences())
        if (Ptr<ScienceModel> before = old.Find(now->ItemId); before && before->Level < now->Level)
            TellLevel(*now);  // it was reached while the line was lost
    mParentSystem.CommonDataProvider().UpdateScienceClassProgressPercent();
    mParentSystem.NotifyDataChanged();  // the institute may be open already
    // The reply also has the alliance's researches, and the numbers of its rallies.
    Systems().Alliance()->DataHandler.ParseAllianceScience(reply);
    Systems().WorldMap()->AllianceWarViewController().ParseAssembleInfo(reply);
    AskForBigBookSkills();  // a research opens that book
}

void ScienceDataParser::TakePayment(const SFSObject& reply) {
    if (reply.ContainsKey("resource")) Systems().Resource()->UpdateResource(reply);
    reply.Take("gold", Me().Gold);
}

void ScienceDataParser::OnResearchBegun(const SFSObject& reply) {
    constexpr int32_t motorSquad = 762300;  // unlocks commandos; analytics know it by this name
    TakePayment(reply);
    const SFSObject queue = reply.GetSFSObject("queue");
    if (!queue) return;
    Queues().BeginJob(queue);
    Ptr<ScienceModel> model = mParentSystem.ScienceCollectionData.Find(queue.EnsureGetInt("itemId"));
    if (!model) return;
    model->FinishTime = queue.EnsureGetLong("updateTime") / 1000;  // when the queue ends
    mParentSystem.NotifyScienceModelChanged(model);
    PlayResearchSound("tech_start");
    if (model->ItemId == motorSquad) AnalyticsHelper::Instance().TriggerEvent(AnalyticsEvent::Unlock_MotorSquad);
}

void ScienceDataParser::OnResearchBought(const SFSObject& reply) {
    TakePayment(reply);
    ParseScienceDataFromCmd(reply);
}

void ScienceDataParser::ParseScienceDataFromCmd(const SFSObject& reply) {
    if (!reply) return;
    const int32_t id = reply.EnsureGetInt("itemId");
    ReplaceModels(reply, id);
    if (reply.ContainsKey("sciencePower"))
        Systems().Player()->PowerCtrl.HandleSciencePowerAdd(reply.EnsureGetLong("sciencePower"));
    Ptr<ScienceModel> model = mParentSystem.ScienceCollectionData.Find(id);
    if (!model) return;
    mParentSystem.NotifyScienceModelChanged(model);
    PlayResearchSound("tech_done");
    AskForBigBookSkills();
}

// Checks all researches, not only the one that has ended: if two queues end together, the first reply has both new
// levels, and the second has nothing new.
void ScienceDataParser::ReplaceModels(const SFSObject& reply, int32_t endedId) {
    if (!reply.GetData("science").Is<SFSArray>()) return;
    ScienceModelCollection& models = mParentSystem.ScienceCollectionData;
    ScienceModelCollection arrived;
    arrived.ParseScience(reply);
    const ScienceModelCollection old = std::exchange(models, std::move(arrived));
    for (const Ref<ScienceModel>& now : models.Sciences()) {
        const bool hasEnded = now->ItemId == endedId;
        if (const Ptr<ScienceModel> before = old.Find(now->ItemId))
            TakeOver(*before, *now, hasEnded);
        else if (hasEnded)
            OnLevelChanged(*Make<ScienceModel>(), *now);
    }
    mParentSystem.CommonDataProvider().UpdateScienceClassProgressPercent();
    mParentSystem.NotifyDataChanged();
}
