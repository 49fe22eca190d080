#pragma once
// Decides which section of the tutorial runs. There is never more than one.

#include <map>

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveProperty.h"
#include "progression/tutorial/core/GuideSection.h"

class AssetBundleRenderProperty;
class GuideSystem;
class Node;

class GuideExecutiveProperty : public KelSystemController<GuideSystem> {
public:
    explicit GuideExecutiveProperty(GuideSystem& system);

    // While it is on, as it is for players, only the tower defence's sections start, and none is resumed.
    bool DebugClose = true;
    Ref<GuideSection> CurrentSection;  // none while none runs
    ReactiveProperty<Section_Index_Enum> CurrentSectionObservable;

    void StartGuide();  // once the player's data are there; nothing starts before
    Ptr<GuideSection> GetSection(Section_Index_Enum index) const;

    void StartSpecificSection(int32_t sectionId);
    void StartSpecificSection(Section_Index_Enum index);
    void StartSpecificSection(Section_Index_Enum index, int32_t stepId);
    void StartSectionOnRTSBattleOver(int32_t mapLevelId) { StartBy<Rts_Battleover>(mapLevelId); }
    void StartSectionOnRTSBattleOver_MainCity(int32_t mapLevelId) { StartBy<Rts_Battleover_Maincity>(mapLevelId); }
    void StartSectionOnHomeBaseLevelup(int32_t level) { StartBy<Base_Levelup>(level); }
    void StartSectionOnClickTask(int32_t taskId) { StartBy<Click_Task>(taskId); }

    void GoNextSection();
    void StopCurrentSection(bool closeInterruptView);
    void Abandon();  // the login ends: nothing is left on the screen, and the saved step stays

    // ---- what the opening does to the city ----
    Ptr<Node> GetAsset(Guide_Asset_Index_Enum index);  // loaded at the first call, and kept until the section ends
    static void ShowInterface(bool show);              // the bars, and fingers on the scene
    void RevertScreen();

private:
    template <class Table>
    void StartBy(int32_t key) {
        if (const auto row = Table::GetLineData(key)) StartSpecificSection(row->Section_Id);
    }
    Ptr<GuideSection> GetSection(int32_t id) const;
    void SetCurrent(Ptr<GuideSection> section);
    void Run(Ptr<GuideSection> section, Ptr<const Guide_Step_Line> from = nullptr);
    void DecideSection();
    void StartSection();
    void EndCurrent();

    RefList<GuideSection> mSections;
    std::map<Guide_Asset_Index_Enum, Ref<AssetBundleRenderProperty>> mAssets;
    Ptr<const Guide_Step_Line> mResumedStep;
};
