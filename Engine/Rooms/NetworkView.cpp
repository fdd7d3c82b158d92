#include "NetworkView.h"

#include "Relay.h"

bool NetworkView::IsMine() const { return Relay::IsOffline(); }

void NetworkView::Call(const std::string& operation, Target target, const std::vector<Value>& arguments) {
    if (Relay::IsOffline() && target != Target::Others) Object()->Call(operation, arguments);
}
