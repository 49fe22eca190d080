#pragma once
// The pages of all VIP levels, to be turned.

#include "ui/alerts/UIAlertBody.h"

class UICenterTableViewCtrl;

class VipDetailViewNew : public UIAlertBody {
public:
    void SetData(int32_t level);  // opens at its page

private:
    void OnBind(Binder& node) override;
    Ref<UICenterTableViewCtrl> mPages;
};
