"""The protocol of the realtime servers, written anew, so that it shares no mistakes with the game's own encoding."""

import struct
import zlib

NULL, BOOL, BYTE, SHORT, INT, LONG, FLOAT, DOUBLE, STRING, CUSTOM, ARRAY, DICTIONARY, TABLE = range(1, 14)
ANY = 0
PACKED = {BOOL: "?", BYTE: "B", SHORT: "h", INT: "i", LONG: "q", FLOAT: "f", DOUBLE: "d"}
MANY = 15  # the count follows as a number of its own


class Byte(int):
    pass


class Short(int):
    pass


class Custom:
    """A packed type of the game: its code and its bytes."""

    def __init__(self, code, layout, *fields):
        self.code, self.content = code, struct.pack(">" + layout, *fields)

    def read(self, layout):
        return struct.unpack_from(">" + layout, self.content)

    def __repr__(self):
        return f"Custom({self.code}, {self.content.hex()})"


class ByteArray(bytes):
    pass


def vector(x, y, z):
    return Custom(255, "3f", x, y, z)


def count(number):
    out = bytearray()
    while number >= 0x80:
        out.append(number & 0x7F | 0x80)
        number >>= 7
    return bytes(out + bytes([number]))


def head(kind, size):
    return bytes([kind << 4 | size]) if size < MANY else bytes([kind << 4 | MANY]) + count(size)


def whole(kind, number):
    folded = number << 1 if number >= 0 else ~(number << 1)
    size = (folded.bit_length() + 7) // 8
    return bytes([kind << 4 | size]) + folded.to_bytes(size, "big")


def encode(value):
    if value is None:
        return bytes([NULL << 4])
    if isinstance(value, bool):
        return bytes([BOOL << 4 | value])
    if isinstance(value, Byte):
        return bytes([BYTE << 4, value & 0xFF])
    if isinstance(value, int):
        return whole(SHORT if isinstance(value, Short) else INT, value)
    if isinstance(value, float):
        return bytes([FLOAT << 4]) + struct.pack(">f", value)
    if isinstance(value, str):
        text = value.encode()
        return head(STRING, len(text)) + text
    if isinstance(value, Custom):
        return head(CUSTOM, len(value.content)) + bytes([value.code]) + value.content
    if isinstance(value, ByteArray):
        return bytes([ARRAY << 4 | BYTE]) + count(len(value)) + value
    if isinstance(value, list):
        return bytes([ARRAY << 4 | CUSTOM]) + count(len(value)) + b"".join(map(encode, value))
    # The parameters of a message: any values by byte keys.
    entries = b"".join(bytes([key]) + encode(entry) for key, entry in value.items())
    return bytes([DICTIONARY << 4 | BYTE]) + head(ANY, len(value)) + entries


class Reader:
    def __init__(self, data):
        self.data, self.at = data, 0

    def take(self, size):
        if self.at + size > len(self.data):
            raise ValueError("ends too early")
        self.at += size
        return self.data[self.at - size : self.at]

    def number(self, layout):
        return struct.unpack(">" + layout, self.take(struct.calcsize(">" + layout)))[0]

    def count(self):
        number = shift = 0
        while True:
            byte = self.number("B")
            number |= (byte & 0x7F) << shift
            if byte < 0x80:
                return number
            shift += 7

    def element(self, declared):
        return self.number(PACKED[declared]) if declared in PACKED else self.value()

    def entries(self, key, element, size):
        size = self.count() if size == MANY else size
        return {self.element(key): self.element(element) for _ in range(size)}

    def value(self):
        kind, detail = divmod(self.number("B"), 16)
        if kind == NULL:
            return None
        if kind == BOOL:
            return bool(detail)
        if kind in (SHORT, INT, LONG):
            folded = int.from_bytes(self.take(detail), "big")
            return folded >> 1 ^ -(folded & 1)
        if kind in PACKED:
            return self.number(PACKED[kind])
        if kind in (STRING, CUSTOM):
            size = self.count() if detail == MANY else detail
            code = self.number("B") if kind == CUSTOM else 0
            content = self.take(size)
            return Custom(code, f"{size}s", content) if kind == CUSTOM else content.decode()
        if kind == ARRAY:
            return [self.element(detail) for _ in range(self.count())]
        if kind == DICTIONARY:
            element, size = divmod(self.number("B"), 16)
            return self.entries(detail, element, size)
        if kind == TABLE:
            return self.entries(ANY, ANY, detail)
        raise ValueError(f"no type {kind}")


def message(kind, *fields):
    body = bytes([kind]) + b"".join(fields)
    return body + struct.pack(">I", zlib.crc32(body))
