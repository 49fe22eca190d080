#pragma once
// What one of a throne event's bonuses does.

#include "ui/alerts/UIAlertBody.h"

namespace Throne {

class BuffTipsView : public UIAlertBody {
public:
    static void Open(int32_t buffID);  // a status; nothing opens for an unknown one

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mTitle, mDescription;
};

}  // namespace Throne
