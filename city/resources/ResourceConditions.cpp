/*
 * Works out whether the player can pay an upgrade's cost in one resource, and supplies the row
 * that shows it. The condition watches the stock and, where there is one, the attribute that
 * changes the cost; a change in either runs RefreshCondition, which rewrites the numbers and then
 * raises IsDirty. The row's adapter only reads these numbers. The gold adapter prices a missing
 * amount with the same conversion as the condition.
 */
#include "city/resources/ResourceConditions.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/ResourceSpec.h"
#include "city/resources/ResourceSystem.h"
#include "effects/AttributeWatchers.h"
#include "effects/BuffComputationSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/GoldConvertions.h"
#include "progression/purchases/PackOffers.h"

void UpgradeConditionRes::OnMade() {
    Resources()
        .GetResPropertyByType(ResType)
        .Subscribe({this, &UpgradeConditionRes::RefreshCondition})
        .AddTo(mWatching);
    // Without such an attribute there is nothing to watch, and only the stock triggers a refresh.
    if (auto effect = Systems().BuffComputation()->AttributeTypeObservableController().GetAttributeType(AttributeType))
        effect->Subscribe({this, &UpgradeConditionRes::RefreshCondition}).AddTo(mWatching);
}

void UpgradeConditionRes::RefreshCondition() {
    // A default attribute type means that no effect applies, so the cost stays at Num.
    BuffNumber =
        AttributeType == ::AttributeType() ? Num : Systems().BuffComputation()->GetAttributeValue(AttributeType, Num);
    LackNum = Resources().isEnoughResourceByType(ResType, BuffNumber);  // what would be left after paying
    IsConditionOk = LackNum >= 0;
    // Lacking wood, stone, iron or food doesn't block the upgrade, as gold can fill the gap;
    // lacking anything else does.
    IsCanUp = IsConditionOk || CanBuy();
    // LackNum is negative here, so the sign is turned: with 0 held and 800 needed it is -800, and
    // 800 is priced.
    NeedGold =
        CanBuy() && !IsConditionOk ? Systems().Player()->ResToGoldConvertion.getResGlodByType(ResType, -LackNum) : 0;
    // Comes last, so that listeners find all numbers up to date. It is forced because the flag may
    // still be true from the refresh before.
    IsDirty.SetValueAndForceNotify(true);
}

// After this the numbers keep their last values, whatever happens to the stock.
void UpgradeConditionRes::ClearBindings() {
    IUpgradeCondition::ClearBindings();
    mWatching.Clear();
}

std::string UpgradeConditionResItemAdapter::GetIcon() {
    return ResourceSpec::GetResourceIconByType(mCondition->ResType);
}

// The amount takes the place of the name, and the name that of the amount.
std::string UpgradeConditionResItemAdapter::GetNameLabelText() { return NumberText(mCondition->BuffNumber, "N0"); }
std::string UpgradeConditionResItemAdapter::GetNumValueLabelText() {
    return ResourceSpec::GetResourceNameByType(mCondition->ResType);
}
std::string UpgradeConditionResItemAdapter::GetOperationText() { return Lang::GetString(Lang::GetMore); }

EnumTextStyleColorOverride UpgradeConditionResItemAdapter::GetNameLabelColor() {
    return mCondition->IsConditionOk ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::Warning;
}

bool UpgradeConditionResItemAdapter::GetOperationVisible() {
    if (IsPrecisionScienceRes || mCondition->IsConditionOk) return false;
    // Sky points come only from packs, which aren't offered here while all packs are in one store.
    return mCondition->ResType != EnumWorldResourceType::SkyPoint || PackOffers::AreOffered();
}

// The callback runs as soon as the view has been asked for, not when the player has got something.
void UpgradeConditionResItemAdapter::Operation() {
    Systems().Resource()->ShowBuyResourcesView(mCondition->ResType);
    ClickCallback();
}

std::string CommonResGoldBuyAdapter::GetLackIconName() { return ResourceSpec::GetResourceIconByType(mResourceType); }

std::string CommonResGoldBuyAdapter::GetLackNumString() {
    return ResourcePresentSpec::GetFormattedResourceString(static_cast<double>(mLack));
}

// Priced anew at each call; UpgradeConditionResGoldBuyAdapter overrides this with a stored price.
int32_t CommonResGoldBuyAdapter::GetGoldNum() {
    return Systems().Player()->ResToGoldConvertion.getResGlodByType(mResourceType, mLack);
}
