#include "Spinner.h"

void Spinner::OnFrame() { Object()->Turn(speed * Time::Delta()); }
