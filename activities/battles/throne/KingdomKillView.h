#pragma once
// Greets a player who has moved to another server for the war, and tells him what he may do there.

#include "ui/alerts/UIAlertBody.h"

namespace Throne {

class KingdomKillView : public UIAlertBody {
public:
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    RefList<StyledText> mDescriptions;
};

}  // namespace Throne
