#pragma once
#include "Engine/Maths/Vector.h"

class SoundFile;

// Where sounds come out. As long as it is not open nothing is decoded and nothing is heard.
class SoundDevice {
public:
    static constexpr int Voices = 48;  // that sound at once; a few more may fall silent meanwhile

    // Looks for one. If that takes long, the game goes on in silence until it is there.
    static void Open();
    // One that is gone, such as a headset, is followed by the next one that
    // there is. Answers whether no voice from before is there any more.
    static bool HasChanged();
    static void SetPaused(bool paused);

    // Decodes a file in the background, so that it can start without delay.
    static void Prepare(const SoundFile& file);
    // Whether it can start now. If not, it is being decoded. Without a device there is nothing to wait for.
    static bool IsReady(const SoundFile& file);

    // A number for the others; -1 while the file is not decoded yet, or when all voices are in use.
    static int Start(
        const SoundFile& file, float fromSecond, float pitch, float volume, const Vector3& place, float muffled);
    // The place is seen from the listener; zero is everywhere.
    static void Change(int voice, float volume, const Vector3& place, float muffled, bool loop);
    static void Stop(int voice);
    // What is changed between these two is heard at the same moment.
    static void BeginChanges();
    static void EndChanges();
};
