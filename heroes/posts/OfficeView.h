/*
 * Shows the offices in a table that is filled on each resume, not at creation.
 */
#pragma once
// The list of the offices.

#include "ui/bars/UIActionBarBaseView.h"

class OfficeView : public UIActionBarBaseView {
public:
    static void Open();
    void OnResume() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;

    Ref<TableView> mOffices;
};
