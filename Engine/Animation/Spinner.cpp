/*
 * Scales the turn by the frame's time, whatever the frame rate.
 */
#include "Spinner.h"

#include "Engine/Time/Time.h"

void Spinner::OnFrame() { Object()->Turn(speed * Time::Delta()); }
