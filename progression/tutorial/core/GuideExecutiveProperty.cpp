/*
 * Picks the tutorial section that runs and moves from one to the next. StartGuide builds the
 * sections and, unless DebugClose is on, DecideSection looks for one to resume from the step id
 * saved on the device, to begin after the next scene switch. Starts go through Run, which makes
 * the section current and then starts it. A finished section calls GoNextSection, which follows
 * Next_Section in its row or stops the tutorial. SetCurrent clears the old section before it
 * stores the new one, so two never run side by side.
 */
#include "progression/tutorial/core/GuideExecutiveProperty.h"

#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "foundation/basic/Agent.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/GuideTracker.h"
#include "progression/tutorial/core/GuideStepProperty.h"
#include "progression/tutorial/processes/StepProcesses.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/core/UILoginAutoPopManager.h"

GuideExecutiveProperty::GuideExecutiveProperty(GuideSystem& system) : KelSystemController(system) {}

void GuideExecutiveProperty::StartGuide() {
    // A second call would replace the sections under a running one and add the listener twice.
    if (!mSections.empty()) return;
    mSections = GuideSection::MakeAll();
    ListenToPlugAnimation().AddTo(Disposables());
    if (!DebugClose) DecideSection();
}

Ptr<GuideSection> GuideExecutiveProperty::GetSection(Section_Index_Enum index) const {
    for (const Ref<GuideSection>& section : mSections)
        if (section->SectionType == index) return section;
    return nullptr;
}

Ptr<GuideSection> GuideExecutiveProperty::GetSection(int32_t id) const {
    for (const Ref<GuideSection>& section : mSections)
        if (section->Data.Id == id) return section;
    return nullptr;
}

void GuideExecutiveProperty::SetCurrent(Ptr<GuideSection> section) {
    // Clearing comes first, to stop the old section's wait and its step. That also holds when the
    // same section is set again, so it restarts from a clean state.
    if (CurrentSection) CurrentSection->ClearOnRoutine();
    CurrentSection = section;
    CurrentSectionObservable.SetValue(section ? section->SectionType : Section_Index_Enum::None);
}

// ---- starting. A failed start changes nothing ----

void GuideExecutiveProperty::Run(Ptr<GuideSection> section, Ptr<const Guide_Step_Line> from) {
    if (!section) return;
    // It has to be current before Start, which may refuse it at once and call StopCurrentSection,
    // and whose first step reads CurrentSection.
    SetCurrent(section);
    section->Start(from);
}

void GuideExecutiveProperty::StartSpecificSection(int32_t sectionId) {
    if (!DebugClose) Run(GetSection(sectionId));
}

void GuideExecutiveProperty::StartSpecificSection(Section_Index_Enum index) {
    Ptr<GuideSection> section = GetSection(index);
    if (!section || !section->Data.Is_Td) return;
    GMTrackerHelperNew::TrackGuide_Progress(section->Name());
    Run(section);
}

void GuideExecutiveProperty::StartSpecificSection(Section_Index_Enum index, int32_t stepId) {
    Ptr<GuideSection> section = GetSection(index);
    if (!section || (DebugClose && !section->Data.Is_Td)) return;
    if (Ptr<const Guide_Step_Line> step = section->GetStepLine(stepId)) return Run(section, step);
    // The step isn't in this section. It becomes current without being started, just so that
    // GoNextSection can read its Next_Section.
    SetCurrent(section);
    GoNextSection();
}

// ---- after a restart ----

void GuideExecutiveProperty::DecideSection() {
    const int32_t stepId = NumberOrZero(mParentSystem.Controller.GetIdFromLocal());
    const auto found =
        std::ranges::find_if(mSections, [=](const auto& each) { return each->GetStepLine(stepId) != nullptr; });
    if (found == mSections.end()) return;

    const Ref<GuideSection> brokenOff = *found;
    // A rollback section wins over the two cases below. Without one, a saved first step replays
    // the section, a saved last step counts as done and leads to Next_Section, and a step in
    // between erases the saved id, so nothing resumes. A section with a single step is replayed.
    if (brokenOff->Data.Rollback_Id != 0)
        SetCurrent(GetSection(brokenOff->Data.Rollback_Id));
    else if (brokenOff->Steps().front()->Step_Id == stepId)
        SetCurrent(brokenOff);
    else if (brokenOff->Steps().back()->Step_Id == stepId)
        SetCurrent(GetSection(brokenOff->Data.Next_Section));
    else
        mParentSystem.Controller.ClearSaveId();
    if (!CurrentSection) return;

    // After a rollback or a move to the next section, the saved step may not be in this one. The
    // id is then 0, which isn't treated as a bad reference.
    Ptr<const Guide_Step_Line> saved = CurrentSection->GetStepLine(stepId);
    const int32_t reenterId = saved ? saved->Reenter_Stepid : 0;
    mResumedStep = CurrentSection->GetStepLine(reenterId);
    if (reenterId != 0 && !mResumedStep) return GoNextSection();
    Scenes().LayerManager.AfterSwitch.AddListener({this, &GuideExecutiveProperty::StartSection});
}

void GuideExecutiveProperty::StartSection() {
    // Removed first, so that later scene switches don't start the section again.
    Scenes().LayerManager.AfterSwitch.RemoveListenersOf(this);
    Run(CurrentSection, std::exchange(mResumedStep, nullptr));
}

// ---- ending ----

void GuideExecutiveProperty::GoNextSection() {
    mAssets.clear();
    if (!CurrentSection) return;
    Ptr<GuideSection> next = GetSection(CurrentSection->Data.Next_Section);
    if (next && next != CurrentSection) return Run(next);  // a section that names itself as the next one just ends
    StopCurrentSection(/*closeInterruptView=*/true);
}

void GuideExecutiveProperty::StopCurrentSection(bool closeInterruptView) {
    mParentSystem.Controller.ClearSaveId();
    if (closeInterruptView) mParentSystem.Controller.CloseInterruptView();
    EndCurrent();
    // Sent after EndCurrent: a listener finds no current section, and one that starts a new
    // section doesn't have it cleared here.
    MessageBroker::Publish(GuideOverMessages());
    UIManager::AutoPopManager().TryPop();
}

void GuideExecutiveProperty::Abandon() {
    mParentSystem.Controller.CloseInterruptView();
    EndCurrent();
    mAssets.clear();
}

void GuideExecutiveProperty::EndCurrent() {
    GuideProvider::CloseEmptyMask();
    GuideProvider::CloseCustomEvtStepView();
    // Asked while the section is still current. Other sections leave the bars and the camera as
    // they are.
    if (mParentSystem.IsInGuideProcess(Section_Index_Enum::Section_Beginner_Firstguide) ||
        mParentSystem.IsInGuideProcess(Section_Index_Enum::Section_Newer_Maincity_1))
        RevertScreen();
    SetCurrent(nullptr);
}

// ---- the opening ----

Ptr<Node> GuideExecutiveProperty::GetAsset(Guide_Asset_Index_Enum index) {
    if (mAssets.contains(index)) return mAssets[index]->Target();
    const auto rows = Guide_Assets::GetLineGroupData_Guide_Asset_Index(index);
    if (rows.empty()) return nullptr;
    const std::string name(rows[0]->Asset_Name);
    const auto model = Make<AssetBundleRenderProperty>(name);
    // A failed load stores nothing, so the next call tries again.
    if (!model->ReloadSelfManagedAsset(EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(rows[0]->Bundle_Name),
                                       name))
        return nullptr;
    model->SetParent(Agent::scenes(), /*keepWorldPlace=*/true);
    mAssets[index] = model;
    return model->Target();
}

void GuideExecutiveProperty::ShowInterface(bool show) {
    for (ViewLayer layer : {ViewLayer::Hud, ViewLayer::ActionBarView})
        if (Ptr<Node> root = UIManager::GetRectTransformOfLayer(layer)) root->SetActive(show);
    if (Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer())
        views->Inputfilter().SetInputEnable(show);
}

void GuideExecutiveProperty::RevertScreen() {
    ShowInterface(true);
    if (Ptr<CameraEntity> camera = GuidedCamera(); camera && camera->GetCamera()) camera->GetCamera()->SetLock(false);
    mAssets.clear();
}
