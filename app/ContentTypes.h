#pragma once
// What content/ can name of the game: components in templates, assets, layers. A new one needs its line in the .cpp.

void AddContentTypes();  // by the root object, the packer and tests that read real content
