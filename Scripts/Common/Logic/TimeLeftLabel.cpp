/*
 * Each frame the span from the server's clock to the counter's date is worked out anew, so a
 * changed date shows at once.
 */
#include "TimeLeftLabel.h"

#include <cmath>

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Engine/Text/Text.h"
#include "GetServerDateTime.h"

static std::string Print(TimeSpan left) {
    // Days are rounded up, so 2.5 read as 3. Below two days the hours run past 24: 1 day and 5
    // hours give 29:00:00.
    if (left.TotalDays() >= 2) return Localization::Text("1093", int(std::ceil(left.TotalDays())));
    return Text::Format("{0}:{1:00}:{2:00}", left.Days() * 24 + left.Hours(), left.Minutes(), left.Seconds());
}

void TimeLeftLabel::Show(std::shared_ptr<const TimeCounter> counter) {
    _counter = std::move(counter);
    Write();
}
void TimeLeftLabel::Write() {
    const TimeSpan left = _counter ? _counter->dateEnd - GetServerDateTime::dtm : TimeSpan();
    if (left > TimeSpan()) Object()->Get<Label>()->SetText(Print(left));
    else Object()->SetActive(false);
}
