/*
 * Shows an alliance's three stocks and keeps them current by drawing them again from the stored
 * alliance at each MsgAllianceUpdate. Taps on supplies and science parts open a help tip, while a
 * tap on honour leads to the shop unless the player is refused on other servers. The buttons also
 * serve as targets for flying rewards, so their positions are looked up by reward type.
 */
#include "alliance/views/AllianceResourceNode.h"

#include "alliance/core/AllianceSystem.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/ResourceSpec.h"
#include "engine/reactive/MessageBroker.h"
#include "login/session/AwayRefusals.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenterInfo.h"

namespace {

std::string StockText(int64_t amount) {
    return ResourcePresentSpec::GetFormattedResourceString(static_cast<double>(amount));
}

void OpenHonorShop() {
    if (!IsRefusedOnOtherServers()) Systems().Alliance()->ShowAllianceShopView();
}

}  // namespace

void AllianceResourceNode::OnBind(Binder& node) {
    node("mNodeSupplies/m_lblSuppliesNum", mSupplies);
    node("mNodeSupplies/suppliesBtn", mSuppliesButton,
         [] { GameHelpSpec::ShowHelpTips(Lang::GetString("alliance_supplies_desc")); });
    node("mNodeScienceParts/mLblSciencePartsNum", mScienceParts);
    node("mNodeScienceParts/sciencePartsBtn", mSciencePartsButton, &AllianceResourceNode::ExplainScienceParts);
    node("mNodeAllianceHonor/mLblAllianceHonorNum", mHonor);
    node("mNodeAllianceHonor/honorBtn", mHonorButton, &OpenHonorShop);
}

void AllianceResourceNode::OnInitializeComponent() {
    const auto renew = [this] {
        // An update can arrive before the first ShowView, when there is no alliance to draw yet.
        if (mAlliance) ShowView(mAlliance);
    };
    MessageBroker::Receive<MsgAllianceUpdate>({this, renew}).AddTo(Disposables());
}

void AllianceResourceNode::ShowView(const Ref<AllianceModel>& allianceModel) {
    mAlliance = allianceModel;
    // Reaching the maximum already counts as full: 500 of 500 is coloured as a warning, 499 is
    // not.
    const bool isFull = allianceModel->ScienceParts >= allianceModel->SciencePartsMax;
    mSupplies->SetText(StockText(allianceModel->Suppily));
    mScienceParts->SetText(StockText(allianceModel->ScienceParts));
    mScienceParts->SetColorOverride(WarnIf(isFull));
    mHonor->SetText(StockText(allianceModel->AllianceHonorPoint));
}

void AllianceResourceNode::ExplainScienceParts() {
    // The tip reads the amounts at the time of the tap and shows them as stock/maximum. Before the
    // first ShowView there is nothing to tell.
    if (!mAlliance) return;
    GameHelpSpec::ShowHelpTips(Lang::GetString("alliance_science_parts_desc"),
                               Lang::GetString("stock_text") + StockText(mAlliance->ScienceParts) + "/" +
                                   StockText(mAlliance->SciencePartsMax));
}

Vector3 AllianceResourceNode::GetNodeWorldPosition(const ItemPresenterInfo& info) const {
    switch (info.RewardType) {
        case EnumRewardType::R_HONOR: return mHonorButton->Position();
        case EnumRewardType::R_AllianceScienceParts: return mSciencePartsButton->Position();
        case EnumRewardType::R_AllianceSuppily: return mSuppliesButton->Position();
        default: return Vector3::One;  // no stock of the alliance: any place will do
    }
}
