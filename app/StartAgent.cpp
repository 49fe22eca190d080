#include "app/StartAgent.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Slot.h"
#include "foundation/basic/Agent.h"

void StartAgent(Ptr<Node> root) {
    static Slot<DisposableAsset<Template>> held;
    DisposableAsset<Template>& window = *held;  // before the loader is made: at shutdown it goes after it
    window = AssetBundleLoader::LoadPrefabAsDisposable(
        EnumLoaderType::Ui, AssetBundleLocator::CreateWithFix("uicommon/prefab/uiwindow"), "");
    Agent::Init(root, window.LoomEngineAsset());
}
