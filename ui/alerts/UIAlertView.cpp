#include "ui/alerts/UIAlertView.h"

#include <algorithm>

#include "engine/core/LiveObjects.h"
#include "engine/time/Timer.h"
#include "engine/ui/Graphic.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/style/StyledButton.h"

namespace {

// Some bodies fill the screen and have their panel as a part.
float HeightOf(const Node& body) {
    float height = body.Size().y;
    body.VisitChildren([&](const Node& part) {
        if (part.IsActive() && part.ChildCount() > 0) height = std::max(height, part.Size().y);
    });
    return height;
}

// A body that is taller than a tablet's screen is shown smaller.
void FitIntoScreen(Node& place, const Node& body) {
    const float height = HeightOf(body), room = place.Size().y;
    const float scale = height > room && room > 0 ? room / height : 1;
    if (place.LocalScale().x != scale) place.SetLocalScale({scale, scale, 1});
}

}  // namespace

Ptr<Node> UnboundCloseButton(const UIItem& body) {
    for (const Ref<StyledButton>& button : body.Root()->GetAllBelow<StyledButton>(/*inactiveToo=*/true))
        if (button->StyleId() == ButtonStyleEnum::IconButtonSquareSmallClose)
            return button->Clicked.HasListeners() ? nullptr : button->GetNode();
    return nullptr;
}

UIAlertView::UIAlertView() { SetAsset("uialertviewitems/prefab/uialertview.assetbundle"); }

void UIAlertView::OnBind(Binder& node) {
    node("BG", mBackground, &UIAlertView::OnClickBG);
    node("Matter", mBodyPlace);
}

void UIAlertView::OnInitializeComponent() {
    if (Ptr<Graphic> image = mBackground->Get<Graphic>(); image != nullptr) mBackgroundAlpha = image->GetColor().a;
}

void UIAlertView::AddBody(Ref<UIItem> item) {
    mBody = item;
    if (Ptr<UIAlertBody> body = Cast<UIAlertBody>(item)) body->mAlert = this;
    AddSubItemInstanceToNode(item, mBodyPlace);
    if (!IsAlive()) return item->Destroy();  // it found nothing to show
    // Not that of a UIAlertBody, which has bound it by now. A press on it counts as a press beside the body.
    if (const Ptr<Node> cross = UnboundCloseButton(*item)) AddButton(cross, {this, &UIAlertView::OnClickBG});
    const UIItem& made = *item;
    SetName(TypeName(typeid(made)));
    Root()->SetName(Name());  // the tutorial looks for it by that
    const auto fitBody = [this] {
        if (mBody->IsAlive()) FitIntoScreen(*mBodyPlace, *mBody->Root());
    };
    Timer::EveryFrame({this, fitBody}).AddTo(Disposables());
}

void UIAlertView::OnClickBG() {
    Ref<UIAlertView> held = this;
    mClickAction();
    // Forbidden by SetClickBGClose, or together with the back key by OffSpecialCloseType.
    if (mClickClosesIt && CanSpecialClose(CloseTypeClickBG)) Close();
}

// One that stays takes the key, too: else the scene would leave for home beneath it, or ask whether he quits.
bool UIAlertView::OnKeyBack() { return !mKeyBackClosesIt || UIView::OnKeyBack(); }

void UIAlertView::SetClickBGClose(bool enable) {
    mClickClosesIt = enable;
    if (enable)
        OnSpecialCloseType(CloseTypeClickBG);
    else
        OffSpecialCloseType(CloseTypeClickBG);
}

void UIAlertView::SetBGAction(bool enable) {
    if (!enable) SetClickBGClose(false);
    mBackground->SetActive(enable);
}

void UIAlertView::SetBgIsBlack(bool black) {
    Ptr<Graphic> image = mBackground->Get<Graphic>();
    image->SetColor(image->GetColor().WithAlpha(black ? mBackgroundAlpha : 0));
}

UIAutonomyView::UIAutonomyView() { SetAsset("uiautonomyview/prefab/uiautonomyview.assetbundle"); }
void UIAutonomyView::OnBind(Binder& node) { node("Matter", mBodyPlace); }
void UIAutonomyView::AddBody(Ref<UIItem> body) { AddSubItemInstanceToNode(body, mBodyPlace); }
