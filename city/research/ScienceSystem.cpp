/*
 * Ties the parts of research together: it creates the controllers, registers the handler of the
 * research queues and asks the server for all researches once the systems are up. They share
 * ScienceCollectionData, which the parser replaces and the lookups here read. Until the first
 * reply has filled it, levels and sums are 0 and names are empty.
 */
#include "city/research/ScienceSystem.h"

#include "app/KelSystemManager.h"
#include "city/queues/QueueSystem.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/PrecisionScienceDataProvider.h"
#include "city/research/ScienceController.h"
#include "city/research/ScienceQueueHandler.h"
#include "city/research/ScienceRootCfg.h"
#include "engine/text/Parse.h"
#include "net/NetSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/core/GuideSection.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"

// If a research has only one value, it is used for all its effects.
float ScienceBuffController::GetBuffValue(GameEffect effect) const {
    float sum = 0;
    for (const Ref<ScienceModel>& model : mParentSystem.ScienceCollectionData.Sciences()) {
        const std::vector<int32_t> effects = ParseNumbers(model->Para1);
        const std::vector<float> values = ParseNumbers<float>(model->Para2);
        for (size_t i = 0; i < effects.size(); ++i) {
            // Para1 "50|53" with Para2 "4|6" adds 6 for effect 53. With Para2 "4" it adds 4 for
            // either effect. An effect that has no value at its place adds nothing.
            const size_t place = values.size() == 1 ? 0 : i;
            if (GameEffect{effects[i]} == effect && place < values.size()) sum += values[place];
        }
    }
    return sum;
}

ScienceSystem::ScienceSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      mDataParser(AddController<ScienceDataParser>(this)),
      mCommonDataProvider(AddController<CommonScienceDataProvider>(this)),
      mPrecisionDataProvider(AddController<PrecisionScienceDataProvider>(this)),
      mController(AddController<ScienceController>(this)),
      mBuffController(AddController<ScienceBuffController>(this)) {}

void ScienceSystem::OnAllSystemsLoaded() {
    if (Ptr<QueueSystem> queues = Systems().Queue())
        queues->Controller().RegisterHandler<ScienceQueueHandler>(EnumQueueType::SCIENCE);
}

bool ScienceSystem::OnInitialize(const SFSObject*) {
    // A later call succeeds without setting up the providers again.
    if (IsInitialized()) return true;
    mCommonDataProvider->InitCommonDataProvider();
    mPrecisionDataProvider->InitPrecisionDataProvider();
    return true;
}

// After a reconnect it asks at once: the reply about a research that ended meanwhile would add its effects again if its
// new level weren't known yet.
void ScienceSystem::OnAllSystemsInitialized() {
    // Models still here mean that this isn't the first login, so the request needn't wait the
    // second.
    const float delay = ScienceCollectionData.Sciences().empty() ? 1 : 0;
    Systems().Net()->GetPendingActionMgr().PendingActionInQueue(
        {mDataParser, &ScienceDataParser::RequestScienceDataInitCmd}, delay);
}

bool ScienceSystem::IsRetiredClass(int32_t classId) const {
    constexpr int32_t retired[] = {823007, 823008, 824007, 824008};
    // With the switch on, 823007 is counted once and gives true, while 823006 gives false. With it
    // off, no class is retired.
    return NewScienceSwitch && std::ranges::count(retired, classId);
}

// Once: he may have ordered it anew when another refusal comes late.
void ScienceSystem::MarkEnding(const std::string& scienceId, bool isEnding) {
    Ptr<ScienceModel> model = ScienceCollectionData.Find(NumberOrZero(scienceId));
    // Say a refusal sets the mark to false and the time to 0, and he orders the research again,
    // which sets a new time. A second refusal finds the mark already false and returns here, so
    // the new time stays.
    if (!model || model->IsEnding == isEnding) return;
    model->IsEnding = isEnding;
    if (!isEnding) model->FinishTime = 0;  // help or items may have ended it earlier than this says
    NotifyDataChanged();
}

int32_t ScienceSystem::GetScienceLevel(int32_t scienceID) const {
    Ptr<ScienceModel> model = ScienceCollectionData.Find(scienceID);
    // 0 also stands for a known research that he hasn't done yet, so callers can't tell the two
    // apart.
    return model ? model->Level : 0;
}

std::string ScienceSystem::GetScienceName(int32_t scienceID) const {
    Ptr<ScienceModel> model = ScienceCollectionData.Find(scienceID);
    return model ? model->GetName() : "";
}

void ScienceSystem::ShowContainsTargetScienceListView(int32_t scienceID) {
    // The precision groups are asked first; -1 means that none has this research, and then it is
    // looked for in the common tree.
    if (const int32_t group = mPrecisionDataProvider->GetGroupIdByScienceId(scienceID); group != -1)
        return mController->OpenPrecisionScienceListView(
            mPrecisionDataProvider->GetPrecisionScienceDataByGroupId(group));
    // The jump works in the open list, so it is made only if the list did open.
    if (mController->OpenScienceListView(mCommonDataProvider->GetScienceClassCellDataByScienceID(scienceID)))
        mController->GoToTargetScience(scienceID);
}

void ScienceSystem::StartGuideScienceResearch() {
    constexpr int32_t firstResearch = 731000;
    Ptr<ScienceModel> first = ScienceCollectionData.Find(firstResearch);
    // Also stops if the models haven't arrived yet, since the first research can't be found then.
    if (!first || first->Level > 0 || Scenes().CurrentSceneType() != SceneType::Home) return;
    const Ptr<GuideSystem> guide = Systems().Guide();
    const Ptr<GuideSection> lesson =
        guide ? guide->GuideExecutive.GetSection(Section_Index_Enum::Section_Science_Research) : nullptr;
    if (!lesson || !lesson->Data.Is_Td) return;  // the lesson is off: leave his windows open
    // Comes after all the checks, so that his windows close only when the lesson is about to
    // start.
    UIManager::BackToUIMain();
    guide->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Science_Research);
}
