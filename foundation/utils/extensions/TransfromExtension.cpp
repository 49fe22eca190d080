#include "foundation/utils/extensions/TransfromExtension.h"

#include "engine/ui/layout/Layout.h"

namespace TransfromExtension {

void Reset(Ptr<Node> transform) {
    transform->SetLocalPosition({});
    transform->SetLocalRotation({});
    transform->SetLocalScale(Vector3::One);
}

float PreferredWidth(Ptr<Node> rt, float widthPadding) {
    const float width = Layout::PreferredSize(rt, 0) + widthPadding;
    rt->SetWidth(width);
    return width;
}
float PreferredHeight(Ptr<Node> rt, float heightPadding) {
    const float height = Layout::PreferredSize(rt, 1) + heightPadding;
    rt->SetHeight(height);
    return height;
}
void PreferredSize(Ptr<Node> rt, float widthPadding, float heightPadding) {
    PreferredWidth(rt, widthPadding);
    PreferredHeight(rt, heightPadding);
}

void SetAnchorsAround(Ptr<Node> rt) { rt->FillParent(); }
void SetScale(Ptr<Node> rt, float width, float height) { rt->SetLocalScale({width, height, 0}); }
void SetScale(Ptr<Node> rt, float value) { SetScale(rt, value, value); }

void SetScaleByParent(Ptr<Node> rt) {
    Ptr<Node> parent = rt->Parent();
    if (!rt->HasRect() || !parent || !parent->HasRect()) return;
    const Vector2 room = parent->Size(), size = rt->Size();
    SetScale(rt, std::min(room.x / size.x, room.y / size.y));
}
void SetScaleByHeight(Ptr<Node> obj, float height) { obj->SetSize(obj->Size() * (height / obj->Size().y)); }
void SetScaleByWidth(Ptr<Node> obj, float width) { obj->SetSize(obj->Size() * (width / obj->Size().x)); }
void SetSize(Ptr<Node> obj, Vector2 size) { obj->SetSize(size); }

}  // namespace TransfromExtension
