/*
 * Keeps one step for each series and claims its reward. Steps from the full list, from a push and
 * from the reply to a claim all pass through UpdateAchievement, which joins the config line with
 * the server's data and lets ReplacesStep decide whether the new step takes the place of the
 * stored one. Observers are notified once after a whole batch. The map may also hold series that
 * players don't see, so both getters filter it.
 */
#include "progression/quests/AchievementDataController.h"

#include "app/KelSystemManager.h"
#include "engine/core/Sort.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "progression/quests/QuestSystem.h"

namespace {

bool IsShownAchievement(const AchievementModel& model) {
    constexpr int32_t hiddenSeries = 14;  // players never see it, even if the server sends it
    return model.Config->Series != hiddenSeries && model.IsVisible();
}

// Show is the level of the main building from which a step is seen. Later steps have a higher one, or the same; then
// they follow in the server's list.
bool ReplacesStep(const AchievementModel& newStep, const AchievementModel& shownStep) {
    // An unclaimed step beats a claimed one. Of two unclaimed steps with Show 5 and 10 the 5
    // stays, and of two claimed ones the 10; if both have 5, the first unclaimed or the last
    // claimed one stays.
    if (newStep.IsTaken() != shownStep.IsTaken()) return shownStep.IsTaken();
    return newStep.IsTaken() ? newStep.Config->Show >= shownStep.Config->Show
                             : newStep.Config->Show < shownStep.Config->Show;
}

}  // namespace

void AchievementDataController::OnLoaded() {
    const auto onPush = [this](const SFSObject& data) {
        if (data.ContainsKey("achieve")) UpdateAchievements(data, "achieve");
    };
    Systems().Net()->SFS().AddPushCommandHandler("push.achieve.complete", {this, onPush}).AddTo(Disposables());
}

void AchievementDataController::UpdateAchievements(const SFSObject& data, std::string_view key) {
    for (const SFSObject& step : data.GetSFSArray(key).Objects()) UpdateAchievement(step);
    AllAchievementModelsObservable.SetValueAndForceNotify(0);
}

void AchievementDataController::UpdateAchievement(const SFSObject& step) {
    if (!step) return;
    const auto line = AchievementConfig::GetDataById(QuestIdIn(step));
    // Steps that the config doesn't know, or that belong to no series, are dropped before they can
    // get an entry in the map.
    if (!line || line->Series == 0) return;
    const Ref<AchievementModel> newStep = Make<AchievementModel>();
    newStep->ParseFromClient(*line);
    newStep->ParseFromServer(step);
    if (newStep->IsTaken()) AllComplete.insert(line->Id);

    // This creates an empty entry for a new series, and the last branch below then fills it. No
    // entry may stay null, as the getters use each one unchecked.
    Ref<AchievementModel>& shownStep = AllAchievementModels[line->Series];
    // The same step is updated in place, so whoever holds the model sees the change and its
    // IsClaiming is kept.
    if (shownStep && shownStep->CurrentItemId == line->Id)
        shownStep->ParseFromServer(step);
    else if (!shownStep || ReplacesStep(*newStep, *shownStep))
        shownStep = newStep;
}

RefList<AchievementModel> AchievementDataController::GetVisibleAchievements() const {
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    RefList<AchievementModel> visible;
    for (const auto& [series, model] : AllAchievementModels) {
        // An EndTime of 0 or less means no end. A step with a reward to claim is listed even
        // outside its time.
        const bool runs = now >= model->StartTime && (model->EndTime <= 0 || model->EndTime >= now);
        if (IsShownAchievement(*model) && (runs || model->CanClaim())) visible.push_back(model);
    }
    SortByKey(visible, [](const Ref<AchievementModel>& model) { return std::to_string(model->Config->Series); });
    return visible;
}

int32_t AchievementDataController::GetCanRewardTaskCount() const {
    int32_t count = 0;
    // Time needn't be checked here, since claimable steps are listed at any time; the count thus
    // agrees with the list.
    for (const auto& [series, model] : AllAchievementModels)
        if (model->CanClaim() && IsShownAchievement(*model)) ++count;
    return count;
}

void AchievementDataController::SendAchieveGetCommand() {
    const auto onAll = [this](const SFSObject& reply) {
        if (reply.ContainsKey("list")) AllAchievementModels.Clear();  // the answer to a claim may have been lost
        UpdateAchievements(reply, "list");
    };
    Command("achieve.ls").Send({this, onAll});
}

void AchievementDataController::SendAchieveGetRewardCommand(const Ref<AchievementModel>& model) {
    // Stops a second request for the same model while the first is under way.
    if (model->IsClaiming.Value()) return;
    model->IsClaiming.SetValue(true);
    const auto onReply = [this, model](const SFSObject& reply) {
        // After a lost line, the list may have been read anew since he pressed.
        const Ref<AchievementModel> shown = AllAchievementModels.Get(model->Config->Series);
        for (const Ref<AchievementModel>& each : {model, shown})
            if (each && each->CurrentItemId == model->CurrentItemId)
                each->State = AchievementState::ACHIEVEMENT_REWARD_GET;
        // The claimed step must be marked first: ReplacesStep would refuse a later step while the
        // earlier one counts as unclaimed. After the last step there is no next one, and the
        // claimed step stays.
        UpdateAchievement(reply.GetSFSObject("next"));
        QuestSystem::FlyRewards(reply.GetSFSArray("reward"));
        AllAchievementModelsObservable.SetValueAndForceNotify(0);
    };
    Command("achieve.reward")
        .PutUtfString("id", std::to_string(model->CurrentItemId))
        .Finally([model] { model->IsClaiming.SetValue(false); })
        .Send({this, onReply});
}
