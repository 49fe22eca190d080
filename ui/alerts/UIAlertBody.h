#pragma once
// An alert is a body in a window that dims the screen and closes with the top view. A feature's alert opens by a
// function of its own:
//
//   void DismissAlert::Open(int32_t armyId) { OpenAlert<DismissAlert>()->ShowArmy(armyId); }

#include "ui/alerts/UIAlertView.h"

// The close button of its frame closes it, unless it binds that itself. So does CloseAlert, from its first hook on.
class UIAlertBody : public UIItem {
public:
    Ptr<UIAlertView> Alert() const { return mAlert.Lock(); }  // its window: Alert()->SetClickBGClose(false)
    void CloseAlert();

protected:
    void OnInitialize() override;

private:
    friend class UIAlertView;
    Weak<UIAlertView> mAlert;
};

void OpenAlert(const Ref<UIItem>& body, const AlertPlace& place = {});  // one that took arguments: Make<X>(id)
template <class BODY>
Ref<BODY> OpenAlert(const AlertPlace& place = {}) {
    Ref<BODY> body = Make<BODY>();
    OpenAlert(body, place);
    return body;
}

Ptr<UIItem> TopAlertBody();  // none while no alert is open
template <class BODY>
Ptr<BODY> TopAlert() {  // none unless the top one has such a body
    return Cast<BODY>(TopAlertBody());
}
