/*
 * Registers the component classes and asset types that content can name. One function fills two
 * tables: components go in by class, assets by class together with the file extensions that belong
 * to them. Engine::Start calls it on each start, before it opens a window, so both tables are
 * filled by the time the first frame runs.
 */
#include "engine/ContentTypes.h"

#include "engine/anim/Animator.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/anim/SkeletonFigure.h"
#include "engine/anim/Timeline.h"
#include "engine/assets/Template.h"
#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Component.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/FilmPlayer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Image.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/PressMemory.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/layout/RoomFitter.h"
#include "engine/ui/text/InputField.h"
#include "engine/ui/text/Text.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/Light.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/ParticleRenderer.h"
#include "engine/world/PlainShape.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/TextMesh.h"
#include "engine/world/TileGrid.h"

// The extensions of a type stand in one string, parted by spaces: "png jpg jpeg" makes three kinds
// of file a Texture. No extension stands under two types (ogg is an AudioClip, ogv a Film), and a
// new entry has to keep it so, or an extension would no longer tell the type. Animated isn't among
// the components: its Advance is pure virtual, so no node can hold a plain one, and classes built
// on it, such as Animator, are listed instead.
void AddEngineContentTypes() {
    // clang-format off: one line an entry
    ComponentTypes::Add({
        COMPONENT(Canvas),
        COMPONENT(AlphaGroup),
        COMPONENT(RectClip),
        COMPONENT(Mask),
        COMPONENT(Image),
        COMPONENT(RawImage),
        COMPONENT(Text),
        COMPONENT(LayoutElement),
        COMPONENT(HorizontalLayout),
        COMPONENT(VerticalLayout),
        COMPONENT(GridLayout),
        COMPONENT(SizeFitter),
        COMPONENT(AspectFitter),
        COMPONENT(PageFitter),
        COMPONENT(WidthFitter),
        COMPONENT(RoomFitter),
        COMPONENT(Shadow),
        COMPONENT(Outline),
        COMPONENT(EventSystem),
        COMPONENT(SeenThrough),
        COMPONENT(BesideWindow),
        COMPONENT(Button),
        COMPONENT(Toggle),
        COMPONENT(ToggleGroup),
        COMPONENT(Slider),
        COMPONENT(InputField),
        COMPONENT(ScrollArea),
        COMPONENT(Camera),
        COMPONENT(Light),
        COMPONENT(MeshRenderer),
        COMPONENT(SkinnedMeshRenderer),
        COMPONENT(SpriteRenderer),
        COMPONENT(ParticleRenderer),
        COMPONENT(TextMesh),
        COMPONENT(PlainShape),
        COMPONENT(TileGrid),
        COMPONENT(TileLayerRenderer),
        COMPONENT(BoxCollider),
        COMPONENT(SphereCollider),
        COMPONENT(CapsuleCollider),
        COMPONENT(PolygonCollider),
        COMPONENT(Animator),
        COMPONENT(ClipPlayer),
        COMPONENT(TimelinePlayer),
        COMPONENT(SkeletonFigure),
        COMPONENT(ParticleSystem),
        COMPONENT(AudioSource),
        COMPONENT(AudioListener),
        COMPONENT(FilmPlayer),
    });
    // clang-format on
    AssetTypes::Add({
        ASSET(BytesAsset, "txt json csv bytes"),
        ASSET(Texture, "png jpg jpeg"),
        ASSET(Sprite, ""),
        ASSET(Material, ""),
        ASSET(Mesh, ""),
        ASSET(Font, "ttf otf"),
        ASSET(AudioClip, "wav ogg mp3"),
        ASSET(AudioMixer, ""),
        ASSET(Film, "ogv"),
        ASSET(AnimationClip, ""),
        ASSET(AnimatorController, ""),
        ASSET(Timeline, ""),
        ASSET(Template, "template"),
    });
}
