#pragma once
// The game's types that content/ can name: components in templates, assets, layers. A new one needs a line in the .cpp.

void AddContentTypes();  // by the root object, the packer and tests that read real content
