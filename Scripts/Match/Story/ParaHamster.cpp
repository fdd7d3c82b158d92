#include "ParaHamster.h"

Ref<ParaHamster> ParaHamster::Make(const Vector3&, const Quaternion&, float, int) { return {}; }
