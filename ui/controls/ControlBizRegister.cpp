/*
 * Keeps one registered provider for each kind of picture and picks the one that a player's head
 * needs. The version number in the context decides: an uploaded picture goes first, then a hero's
 * portrait.
 */
#include "ui/controls/ControlBizRegister.h"

#include "app/specs/SmallSpecs.h"
#include "engine/core/Slot.h"
#include "engine/ui/Image.h"

namespace {
Slot<Ref<IUIHotImageBiz>> hotImageBiz;
Slot<Ref<IPlayerHeadBiz>> playerHead;
Slot<Ref<IHeroHeadBiz>> heroHead;
}  // namespace

Ptr<IUIHotImageBiz> ControlBizRegister::HotImageBiz() { return *hotImageBiz; }
Ptr<IPlayerHeadBiz> ControlBizRegister::PlayerHead() { return *playerHead; }
Ptr<IHeroHeadBiz> ControlBizRegister::HeroHead() { return *heroHead; }

Disposable ControlBizRegister::LoadPlayerHead(const PlayerHeadContext& context, Ptr<Image> head) {
    const Ref<IPlayerHeadBiz> uploaded = *playerHead;
    const Ref<IHeroHeadBiz> heroes = *heroHead;
    if (PlayerHeadSpec::HasCustomizedPicture(context.PicVersion) && uploaded) {
        const auto show = [head = head.Raw()](Ptr<Sprite> picture) {
            // A null picture leaves the image as it was.
            if (picture) head->SetOverrideSprite(picture);
        };
        return uploaded->AsynLoadHead(context, {head.Raw(), show});
    }
    // Also reached by an uploaded picture's version while nobody is registered for uploads. The
    // remainder after HeroHeads is the hero's id.
    if (context.PicVersion >= PlayerHeadSpec::HeroHeads && heroes)
        return heroes->LoadHeroHead(context.PicVersion % PlayerHeadSpec::HeroHeads, head);
    // The empty handle: nothing was loaded, and the image is untouched.
    return {};
}

void ControlBizRegister::RegisterBiz(const Ref<IUIHotImageBiz>& biz) { *hotImageBiz = biz; }
void ControlBizRegister::RegisterBiz(const Ref<IPlayerHeadBiz>& biz) { *playerHead = biz; }
void ControlBizRegister::RegisterBiz(const Ref<IHeroHeadBiz>& biz) { *heroHead = biz; }
