#include "Engine/Content/Resources.h"
#include "Folders.h"
#include "Measure.h"

// Speed [TEXT]: runs the measures whose name holds the text. Ends with 1 when a goal is missed.
int main(int count, char** arguments) {
    Resources::AddFolder(ASSETS);
    Resources::AddFolder(BUILT_CONTENT);
    return Measure::RunAll(count > 1 ? arguments[1] : "") ? 0 : 1;
}
