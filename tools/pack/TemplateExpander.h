#pragma once
// Spells out the short forms of templates (described in content/README.md): parts, paths, places and loose fields.
//
//   Bottom/mBtnOk = button @confirm green
//
// What comes out has only nodes and components with their fields, as Template reads them.

#include <functional>

#include "tools/pack/TemplateWords.h"

// Empty when there is no part or template of that name.
using FindTemplateSource = std::function<TemplateSource(const std::string& name)>;

// Problems in a part are reported at the line that uses it. In the world, nodes have no rectangle by default.
std::vector<ContentEntry> ExpandTemplate(TemplateSource source, const FindTemplateSource& find, bool isUi,
                                         const std::string& file, std::vector<ContentProblem>& problems);
