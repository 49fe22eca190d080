#include "ui/controls/ControlBizRegister.h"

#include "engine/core/Slot.h"

namespace {
Slot<Ref<IUIHotImageBiz>> hotImageBiz;
Slot<Ref<IPlayerHeadBiz>> playerHead;
}  // namespace

Ptr<IUIHotImageBiz> ControlBizRegister::HotImageBiz() { return *hotImageBiz; }
Ptr<IPlayerHeadBiz> ControlBizRegister::PlayerHead() { return *playerHead; }
void ControlBizRegister::RegisterBiz(const Ref<IUIHotImageBiz>& biz) { *hotImageBiz = biz; }
void ControlBizRegister::RegisterBiz(const Ref<IPlayerHeadBiz>& biz) { *playerHead = biz; }
