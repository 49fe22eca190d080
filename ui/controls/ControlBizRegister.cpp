#include "ui/controls/ControlBizRegister.h"

#include "engine/core/Slot.h"

namespace {
Slot<Ref<IUIHotImageBiz>> hotImageBiz;
Slot<Ref<IPlayerHeadBiz>> playerHead;
Slot<Ref<IHeroHeadBiz>> heroHead;
}  // namespace

Ptr<IUIHotImageBiz> ControlBizRegister::HotImageBiz() { return *hotImageBiz; }
Ptr<IPlayerHeadBiz> ControlBizRegister::PlayerHead() { return *playerHead; }
Ptr<IHeroHeadBiz> ControlBizRegister::HeroHead() { return *heroHead; }
void ControlBizRegister::RegisterBiz(const Ref<IUIHotImageBiz>& biz) { *hotImageBiz = biz; }
void ControlBizRegister::RegisterBiz(const Ref<IPlayerHeadBiz>& biz) { *playerHead = biz; }
void ControlBizRegister::RegisterBiz(const Ref<IHeroHeadBiz>& biz) { *heroHead = biz; }
