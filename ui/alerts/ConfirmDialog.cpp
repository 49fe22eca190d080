/*
 * Fills and runs two alerts that ask for gold. In ConfirmDialog, each AddResource or AddItem call
 * turns a missing thing into an icon, a text and a price; AddCell shows the first two and adds the
 * price to mNeedGold. ShowView then stores the callback, and a press on the button checks that sum
 * before running it. CommonBuyItemSpaceView keeps no sum: its price is only a text, and a press
 * runs its callback directly.
 */
#include "ui/alerts/ConfirmDialog.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/ResourceSpec.h"
#include "city/items/ItemModel.h"
#include "player/PlayerSystem.h"
#include "player/models/GoldConvertions.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/controls/IconType.h"
#include "ui/items/SimpleCard.h"

namespace {
constexpr size_t cellsInFirstRow = 4;
}  // namespace

// ---- a missing thing ----

void ConfirmDialogLackCell::OnBind(Binder& node) {
    node("Image", mIcon);
    node("Image/Text", mLack);
}

void ConfirmDialogLackCell::SetImage(const std::string& iconName) { mIcon->SetHotImageId(iconName); }
void ConfirmDialogLackCell::SetLackNumText(const std::string& numText) { mLack->SetText(numText); }

// ---- ConfirmDialog ----

bool ConfirmDialog::CanPay(int64_t gold) {
    // Without the systems or a player the gold counts as 0, so CanPay(0) is true and CanPay(1) is
    // false. Having exactly the amount is enough.
    Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr;
    return gold <= (player ? player->PlayerInfo.Gold.Value() : 0);
}

void ConfirmDialog::OnBind(Binder& node) {
    node("m_tipTxt", mTip);
    node("m_resNode", mFirstRow);
    node("m_resNode1", mSecondRow);
    node("m_btnOk", mOkButton);
}

void ConfirmDialog::OnInitializeComponent() {
    AddButton(mOkButton->GetNode(), {this, &ConfirmDialog::OnPay});
    mOkButton->SetSpriteName(IconSpriteName(IconType::Gold));
    mOkButton->SetNumberText("0");
}

Ref<ConfirmDialogLackCell> ConfirmDialog::MakeCell() {
    // Counted before the new cell is added: cells one to four go to the first row, and the fifth
    // finds 4 children there and opens the second row. The first row then stays at 4, so later
    // cells follow the fifth. Another kind of child in that node would count as a cell too.
    bool isFirstRowFull = mFirstRow->ChildCount() == cellsInFirstRow;
    if (isFirstRowFull) mSecondRow->SetActive(true);
    return AddSubitemToNode<ConfirmDialogLackCell>(isFirstRowFull ? mSecondRow : mFirstRow);
}

void ConfirmDialog::AddResource(EnumWorldResourceType resourceType, int64_t lackNum) {
    AddCell(ResourceSpec::GetResourceIconByType(resourceType),
            ResourcePresentSpec::GetFormattedResourceString(static_cast<double>(lackNum)),
            Systems().Player()->ResToGoldConvertion.getResGlodByType(resourceType, lackNum));
}

void ConfirmDialog::AddItem(IConfirmDialogGoldBuyAdapter& adapter) {
    AddCell(adapter.GetLackIconName(), adapter.GetLackNumString(), adapter.GetGoldNum());
}

void ConfirmDialog::AddItem(const ItemInfo& itemInfo, int32_t count) {
    // Widened before multiplying, as the product can pass the 32-bit limit: 50000 items at 50000
    // gold make 2500000000, above 2147483647.
    AddCell(itemInfo.Icon(), std::to_string(count), int64_t{count} * itemInfo.Config->Price());
}

void ConfirmDialog::AddCell(const std::string& icon, const std::string& lack, int64_t gold) {
    Ref<ConfirmDialogLackCell> cell = MakeCell();
    cell->SetImage(icon);
    cell->SetLackNumText(lack);
    // A running sum: things for 120 and 80 gold show "120" after the first cell and "200" after
    // the second.
    mNeedGold += gold;
    mOkButton->SetNumberText(std::to_string(mNeedGold));
}

void ConfirmDialog::ShowView(const std::string& desc, const std::string& buttonText, Callback<> callback) {
    mTip->SetText(desc);
    mOkButton->SetButtonLabelString(buttonText);
    mOnConfirmed = std::move(callback);
}

void ConfirmDialog::ShowView(const std::string& desc, const std::string& buttonText, int32_t goldCount,
                             Callback<> callback) {
    ShowView(desc, buttonText, std::move(callback));
    // Replaces the number on the button but leaves mNeedGold alone, so OnPay still checks the sum
    // of the cells. A later AddCell would write the sum over it, so the cells must be added first.
    mOkButton->SetNumberText(std::to_string(goldCount));
}

void ConfirmDialog::ShowView(const std::string& desc, int32_t goldCount, Callback<> callback) {
    // Passes the button's present label back in, so that it stays as it was.
    ShowView(desc, mOkButton->ButtonLabelString(), goldCount, std::move(callback));
}

void ConfirmDialog::OnPay() {
    // With too little gold the callback is skipped, but the dialog closes either way.
    if (HasGoldOrOffersShop(mNeedGold)) mOnConfirmed();
    CloseContainer();
}

// ---- CommonBuyItemSpaceView ----

Ref<CommonBuyItemSpaceView> CommonBuyItemSpaceView::CreateBuyItemSpaceSlotIconAlert(
    const std::string& title, const std::string& content, const std::string& numText, const std::string& iconStr,
    Callback<> clickAction, const std::string& qualityStr, const std::string& btnText) {
    Ref<CommonBuyItemSpaceView> body = OpenAlert<CommonBuyItemSpaceView>();
    body->ShowView(title, content, btnText.empty() ? Lang::GetString(Lang::BuyIt) : btnText, numText,
                   std::move(clickAction));
    // IconNode also switches the icon's place on, so it is asked for just when a cell is about to
    // fill it.
    body->AddSubitemToNode<QualityIconCell>(body->IconNode())
        ->SetData(iconStr, qualityStr.empty() ? "tool_1" : qualityStr);
    return body;
}

void CommonBuyItemSpaceView::OnBind(Binder& node) {
    node("AlertViewContentTemplate/Title/txt_Title", mTitle);
    node("AlertViewContentTemplate/Content/mIconNode", mIconPlace);
    node("AlertViewContentTemplate/Content/mIconNodeStretch", mStretchedIconPlace);
    node("AlertViewContentTemplate/Content/m_desLabel", mDescription);
    node("AlertViewContentTemplate/Bottom/BtnBuyAndUse", mBuyButton);
}

void CommonBuyItemSpaceView::OnInitializeComponent() {
    AddButton(mBuyButton->GetNode(), {this, &CommonBuyItemSpaceView::OnBuy});
    // Hidden until SetIconButton shows it, so the ShowView with two texts alone gives a message
    // without a buy button.
    mBuyButton->SetActive(false);
}

void CommonBuyItemSpaceView::ShowView(const std::string& title, const std::string& content) {
    mTitle->SetText(title);
    mDescription->SetText(content);
}

void CommonBuyItemSpaceView::ShowView(const std::string& title, const std::string& content, const std::string& btnText,
                                      const std::string& numText, Callback<> clickCallBack) {
    ShowView(title, content);
    mOnBuy = std::move(clickCallBack);
    SetIconButton(btnText, numText);
}

void CommonBuyItemSpaceView::SetIconButton(const std::string& btnText, const std::string& numText) {
    mBuyButton->SetActive(true);
    mBuyButton->SetButtonLabelString(btnText);
    mBuyButton->SetSpriteName(IconSpriteName(IconType::Gold));
    mBuyButton->SetNumberText(numText);
}

void CommonBuyItemSpaceView::OnBuy() {
    mOnBuy();
    CloseContainer();
}
