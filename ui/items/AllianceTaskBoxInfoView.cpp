/*
 * Opens the alert first, because its title and list are bound only then, and fills both with the
 * given rewards. The button at the bottom closes it again.
 */
#include "ui/items/AllianceTaskBoxInfoView.h"

#include "ui/ViewParts.h"
#include "ui/items/AllianceTaskBoxInfoCell.h"

void AllianceTaskBoxInfoView::Open(const std::string& title, const ItemPresenterInfoList& rewards) {
    const auto view = OpenAlert<AllianceTaskBoxInfoView>();
    view->mTitle->SetText(title);
    view->ShowRows<AllianceTaskBoxInfoCell>(view->mRewards, rewards);
}

void AllianceTaskBoxInfoView::OnBind(Binder& node) {
    node("AlertViewContentTemplate1/Title/txt_Title", mTitle);
    node("AlertViewContentTemplate1/Content/m_listContainer", mRewards);
    node("AlertViewContentTemplate1/Bottom/m_okBtn", &AllianceTaskBoxInfoView::CloseAlert);
}
