#include "app/specs/ChannelAlertSpec.h"

#include "app/platform/PublishHelper.h"
#include "login/ConsentAlert.h"
#include "login/JpLawViews.h"

bool ChannelAlertSpec::HandleOppoRuleDialog(GameHelpSpec::EnumAgreementAndPrivate type) {
    if (!PublishHelper::IsKEL_Android_OPPO_CN()) return false;
    OpenConsentAlert<JpLawConfirmDialog>(ViewLayer::Notice)->SetOppoChannelLawView(type);
    return true;
}
