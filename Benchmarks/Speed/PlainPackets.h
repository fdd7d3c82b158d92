#pragma once

// Datagrams that a program sends to itself, as large as what players say. What serves many players is compared with it.
class PlainPackets {
public:
    PlainPackets();
    ~PlainPackets();
    void Send(int many);
    double Took() const { return _took; }  // for all so far, in milliseconds

private:
    int _socket;
    double _took = 0;
};
