/*
 * Declares two alerts that are opened through static methods and keep just the ids and the point
 * type that their buttons need later.
 */
#pragma once
// Explains why a class is locked, and asks before points are spent on a research.

#include "config/types/ResourceType.h"
#include "ui/alerts/UIAlertBody.h"

struct ScienceListCellData;

class ScienceUnlockTipView : public UIAlertBody {
public:
    static void Open(int32_t needBuildingLevel, int32_t preClassID);  // 0: no class is required

private:
    // The widgets of one condition, grouped because the institute's level and the earlier class
    // are shown and bound alike.
    struct Condition {
        Ref<Node> Row, Go, No, Yes;
        Ref<AdvancedImage> Icon;
        Ref<StyledText> Label;
        void Show(const std::string& text, bool isMet);
    };

    void OnBind(Binder& node) override;
    void GoToInstitute();
    void GoToClass();

    Condition mBuilding, mClass;
    // Stays 0 unless Open finds the class in the config.
    int32_t mPreClassID = 0;
};

class SciencePointResearchTipsView : public UIAlertBody {
public:
    static void Open(const ScienceListCellData& data);

private:
    void OnBind(Binder& node) override;
    void ShowTipsView(const ScienceListCellData& data);
    void Research();
    void OfferMore();

    Ref<StyledText> mContent, mOwned, mNeeded;
    Ref<AdvancedImage> mIcon;
    Ref<Node> mGetMoreButton;
    Ref<IconNumberButton> mResearchButton;
    int32_t mScienceId = 0;
    // Set together with mScienceId; it decides which items or packs OfferMore shows.
    EnumWorldResourceType mPointType{};
};
