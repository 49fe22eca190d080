/*
 * Connects the alert's texts and buttons to its nodes, and closes it before it acts on an answer.
 */
#include "worldmap/core/TwoTextAlert.h"

#include "ui/ViewParts.h"

void TwoTextAlert::OnBind(Binder& node) {
    node("OffSetNode/Content/ContentText1", Text1);
    node("OffSetNode/Content/ContentText2", Text2);
    node("OffSetNode/Refuse", Refuse, [this] { CloseAlert(); });
    node("OffSetNode/Btns/ConfirmBtn", LeftButton, &TwoTextAlert::OnLeft);
    node("OffSetNode/Btns/CancleBtn", RightButton, &TwoTextAlert::OnRight);
}

// The action is a copy, so it outlasts whatever closing does to the alert's own callbacks.
void TwoTextAlert::Answer(Callback<> action) {
    CloseAlert();
    action();
}
