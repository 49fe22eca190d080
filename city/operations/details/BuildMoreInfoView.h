#pragma once
// A building's values, privileges and rebuilding rounds, level by level.

#include "ui/bars/UIActionBarBaseView.h"

class BuildingLogic;
class BuildingModel;

// A row of a table with a title and cells.
class BuildMoreInfoDetailItem : public UIItem {
public:
    struct Row {
        std::vector<std::string> Texts;  // the title first
        int32_t Index = 0;
        bool IsOwn = false;
        std::vector<float> Shares;  // of the remaining width, by column
    };

    void Binding(const Row& row);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle;
    Ref<Node> mStripe, mOwnLevelMark, mContent;
};

class BuildMoreInfoView : public UIActionBarBaseView {
public:
    void ShowMoreInfoView(Ptr<BuildingLogic> logic);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void OnBind(Binder& node) override;

    Ref<StyledText> mDescription, mSubtitle;
    Ref<TableView> mRows;
};
