/*
 * Adds 2 a frame, starting from 1: up to 61 without a load, up to 101 while one runs.
 */
#include "StartingProgressController.h"

void StartingProgressController::OnFrame() {
    constexpr int step = 2, middle = 59, end = 100;
    const bool goesOn = _operation ? !_operation->IsDone() && _currentProgress <= end : _currentProgress <= middle;
    if (goesOn) _currentProgress += step;
    _progressBar->SetFillAmount(float(_currentProgress) / 100);
}
