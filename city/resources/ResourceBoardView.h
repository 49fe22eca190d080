#pragma once
// The city's output per hour, as of the moment when the view is opened.

#include "config/types/ResourceType.h"
#include "ui/bars/UIActionBarBaseView.h"

class AdvancedImage;

class ResourceBoardView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mRows;
};

// For one resource: the bonus from each source, and the output of each building.
class ResourceBoardMoreInfoView : public UIActionBarBaseView {
public:
    void ShowView(EnumWorldResourceType type);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;

    Ref<TableView> mRows;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mTitle, mTotal, mBase, mBonus;
};
