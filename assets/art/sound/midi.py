"""A small writer of standard MIDI files: parts made of notes, nothing more."""
import struct

PPQ = 480


def _varlen(value):
    out = [value & 0x7F]
    while value := value >> 7:
        out.insert(0, (value & 0x7F) | 0x80)
    return bytes(out)


def _track(events):
    """events: (tick, order, bytes); at the same tick, lower order goes first."""
    data, now = b"", 0
    for tick, _, message in sorted(events, key=lambda event: event[:2]):
        data += _varlen(tick - now) + message
        now = tick
    data += _varlen(0) + b"\xff\x2f\x00"
    return b"MTrk" + struct.pack(">I", len(data)) + data


def write(path, bpm, parts):
    """parts: dicts of channel, program, volume, pan, reverb, notes.

    A note is (beat, length in beats, key, velocity)."""
    tempo = round(60_000_000 / bpm)
    tracks = [_track([(0, 0, b"\xff\x51\x03" + tempo.to_bytes(3, "big"))])]
    for part in parts:
        channel = part["channel"]
        events = [(0, 0, bytes([0xC0 | channel, part["program"]]))]
        for control, name in ((7, "volume"), (10, "pan"), (91, "reverb")):
            events.append((0, 1, bytes([0xB0 | channel, control, part[name]])))
        for beat, length, key, velocity in part["notes"]:
            start = max(0, round(beat * PPQ))
            end = max(start + 1, round((beat + length) * PPQ))
            events.append((start, 3, bytes([0x90 | channel, key, velocity])))
            events.append((end, 2, bytes([0x80 | channel, key, 0])))
        tracks.append(_track(events))
    with open(path, "wb") as file:
        file.write(b"MThd" + struct.pack(">IHHH", 6, 1, len(tracks), PPQ) + b"".join(tracks))
