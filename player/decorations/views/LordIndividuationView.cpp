/*
 * Lists the lord's images beside a large figure and lets the player wear one or see the packs that
 * unlock it. Opening, a tap on a row and each refresh from the controller all go through
 * ShowImage, which stores mSelectedId and draws list, figure and button for it. The button only
 * asks the controller to wear the image; the window changes when RefreshLordIndividuation is
 * raised, and then selects the worn image.
 */
#include "player/decorations/views/LordIndividuationView.h"

#include "config/general/PlayerTables.h"
#include "player/PlayerSystem.h"
#include "player/decorations/LordIndividuationCtrl.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/display/ModelImage.h"
#include "ui/effects/ImageExtension.h"

namespace {

LordIndividuationCtrl& LordImages() { return Systems().Player()->LordIndividuationCtrl; }

class LordIndividuationCell : public UIItem {
public:
    Callback<int32_t> ClickCallback;

    void ShowView(const Ref<LordIndividuationModel>& image, bool isSelected) {
        // Kept because the tap and the countdown need it after this call has returned.
        mModel = image;
        const auto row = RoleimageConfig::GetDataById(image->CfgId);
        mPicture->SetHotImageId(std::string(row->Img));
        mName->SetText(Lang::GetString(row->Name));
        mSelectedMark->SetActive(isSelected);
        ShowState();
    }

private:
    void OnBind(Binder& node) override {
        node("mRoot", [this] { ClickCallback(mModel->CfgId); });
        node("mRoot/mRoleImage", mPicture)("mRoot/mSelect", mSelectedMark)("mRoot/mLock", mLock);
        // The same node is bound twice, once as a text for its style and once as a countdown for
        // what it says.
        node("mRoot/mLblName", mName)("mRoot/mLblTime", mTimeText)("mRoot/mLblTime", mTimeLeft);
    }

    // Separate from ShowView because the countdown calls it again at its end: Have is then asked
    // anew, and lock, gray and text follow without a redraw of the list.
    void ShowState() {
        const bool have = mModel->Have();
        ImageExtension::SetGrayForUI(mPicture->GetNode(), !have);
        mLock->SetActive(!have);
        // Red is seen only on a running countdown, since the text of an image that is not worn is
        // otherwise empty.
        mTimeText->SetStyle(mModel->Active ? TextStyleEnum::KEL_White_Normal_ : TextStyleEnum::KEL_Red_Normal_);
        // A worn image says that it is in use, even if it has an end. An EndTime of 0 gets no
        // countdown.
        if (!mModel->Active && have && mModel->EndTime > 0)
            mTimeLeft->Until(mModel->EndTime, {this, &LordIndividuationCell::ShowState});
        else
            mTimeLeft->SetText(mModel->Active ? Lang::GetString(Lang::InUse) : "");
    }

    Ref<LordIndividuationModel> mModel;
    Ref<UIHotImage> mPicture;
    Ref<Node> mSelectedMark, mLock;
    Ref<StyledText> mName, mTimeText;
    Ref<CountdownLabel> mTimeLeft;
};

std::string ButtonText(const LordIndividuationModel& image) {
    // Ownership is asked before Active, so an image that he does not have offers to be unlocked,
    // whatever its other state.
    if (!image.Have()) return Lang::GetString(161043);                                       // "Unlock"
    return image.Active ? Lang::GetString(Lang::InUse) : Lang::GetString("rts_name_99364");  // "Use"
}

}  // namespace

// Defined here, where ModelImage is a complete type; the header only declares it.
LordFigure::LordFigure() = default;

void LordFigure::OnBind(Binder& node) {
    node("m_layer3D", mFigureImage)("Power/mLblPower", mPower)("Kill/mLblKill", mKills);
}

void LordFigure::ShowLord(const PlayerModel& player, int32_t imageId) {
    constexpr const char* line = "<color=\"white\">{0}</color> {1:N0}";
    mPower->SetText(Format(line, Lang::GetString("td_1800148"), player.Power));  // "Power:"
    mKills->SetText(Format(line, Lang::GetString(105001), player.ArmyKill));     // "Kills:"
    auto row = RoleimageConfig::GetDataById(imageId);
    if (!row) row = RoleimageConfig::GetDataById(1);  // the plain one
    // If not even the plain row exists, the figure stays as it was, while power and kills are
    // already shown.
    if (row) mFigureImage->ShowModel(ModelImage::InOwnBundle(row->Bundle));
}

void LordIndividuationView::Open() {
    UIManager::CreateActionBarView<LordIndividuationView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void LordIndividuationView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(104249));  // "Change Image"
}

void LordIndividuationView::OnBind(Binder& node) {
    node("Middle", mFigure)("Individuation/mTableView", mImages);
    node("BottomBtn/mBtnActive", mActionButton, &LordIndividuationView::OnClickActivate);
}

void LordIndividuationView::OnInitializeComponent() {
    // Used for the first showing and for each refresh. A refresh therefore goes back to the worn
    // image, even if he was looking at another.
    const Callback<> showWorn(this, [this] { ShowImage(LordImages().GetCurActiveId()); });
    // AddTo ends the subscription with the window, which the callback needs.
    LordImages().RefreshLordIndividuation.Subscribe(showWorn).AddTo(Disposables());
    showWorn();
}

void LordIndividuationView::ShowImage(int32_t cfgId) {
    // Set before the rows are drawn, as they compare themselves with it. A tap on a row comes back
    // here with its own id, so the mark moves by drawing the list again.
    mSelectedId = cfgId;
    ShowRows<LordIndividuationCell>(mImages, LordImages().GetDataList(),
                                    [this](LordIndividuationCell& cell, const Ref<LordIndividuationModel>& image) {
                                        cell.ShowView(image, image->CfgId == mSelectedId);
                                        cell.ClickCallback = {this, &LordIndividuationView::ShowImage};
                                    });
    mFigure->ShowLord(Me(), cfgId);

    const Ptr<LordIndividuationModel> image = LordImages().GetItemByCfgId(cfgId);
    // An id that the controller does not know still gets a figure, through the fallback in
    // ShowLord, but no button.
    mActionButton->SetActive(bool(image));
    if (!image) return;
    // Disabled only for an image that is owned and worn. One that he lacks keeps the button, which
    // leads to the packs.
    mActionButton->SetInteractable(!image->Have() || !image->Active);
    mActionButton->SetButtonText(ButtonText(*image));
}

void LordIndividuationView::OnClickActivate() {
    // Looked up again at the tap, so the state at that moment decides, for example if its time has
    // run out since it was drawn.
    const Ptr<LordIndividuationModel> image = LordImages().GetItemByCfgId(mSelectedId);
    if (!image) return;
    if (image->Have()) return LordImages().ActiveIndividuation(mSelectedId);
    // "You don't own this image. See the packs that hold it?"
    UIManager::CreateConfirmAlert(Lang::GetString("toyadventure100"), [items = image->UnlockItemId] {
        // The ids were copied when the question was opened, so the answer needs neither this
        // window nor the model.
        PackOffers::Show(items, Lang::GetString("TradingLine_Buy"));
    });
}
