"""A client without a game: it signs in, finds a battle, and sends whatever the test wants."""

import collections
import json
import random
import socket
import struct
import time
import urllib.parse
import urllib.request

from wire import Byte, ByteArray, Reader, encode, message

HELLO, WELCOME, GOODBYE, OPERATION, RESPONSE, EVENT, PING, PONG = range(1, 9)
BATTLE_SERVER, PLAYING = 2, 2


class Player:
    def __init__(self, web, name, runs_bots=False):
        self.web, self.name, self.runs_bots = web, name, runs_bots
        self.called = set()
        self.bots = {}  # positions of the bots that he runs, by actor
        self.actor = self.place = self.heading = None
        self.is_alive = self.is_playing = False
        self.lost = 0  # health and armour
        self.kills = []  # (killer, victim), from the events
        self.heard = collections.Counter()  # count of events received, by code
        self.drops = {}  # the weapons on the ground, by id
        self.units = {}  # records of all units in the battle, by id
        self.answers = []  # (operation, return code, parameters)
        self.enemies = {}  # positions of the others, by actor
        self.socket, self.received, self.sequence, self.next_move = None, b"", 0, 0

    # --- signing in

    def ask(self, path, **form):
        data = urllib.parse.urlencode(form).encode()
        with urllib.request.urlopen(self.web + path, data, 10) as reply:
            return json.load(reply)

    def search(self, mode, game_map):
        self.login = self.ask("auth/reg/&v=", **{"data[did]": self.name})
        user, key = self.login["user_id"], self.login["key"]
        ticket = self.ask(f"mm/&ccid={user}&cckey={key}&m={mode}&mi={game_map}")
        self.connect(BATTLE_SERVER, "BATTTLE")
        self.send(234, {0: ticket["s"], 1: ticket["t"], 10: 0})

    def connect(self, kind, application, waits=True):
        """Connects to the first server of this type with the session of the login."""
        login, self.application = self.login, application
        server = next(item for item in login["srvs"] if item["t"] == kind)
        self.socket = socket.create_connection((server["h"], server["tcp"]), 10)
        self.socket.setblocking(False)
        version = int(login["v"].replace(".", "")) if login["v"].replace(".", "").isdigit() else 0
        who = {241: login["user_id"], 240: login["key"], 235: version}
        if not self.runs_bots:
            who[11] = True
        self.send_raw(message(HELLO, b"\1", encode(application), encode(who)))
        if waits:
            self.wait(lambda: self.is_welcome, "a welcome")

    def leave(self):
        self.socket.close()
        self.is_gone = True

    is_welcome = is_gone = False

    # --- sending

    def send_raw(self, data):
        try:
            self.socket.setblocking(True)
            self.socket.sendall(struct.pack(">I", len(data)) + data)
            self.socket.setblocking(False)
        except OSError:
            self.is_gone = True

    def send(self, operation, parameters):
        self.send_raw(message(OPERATION, bytes([operation]), encode(parameters)))

    def now(self):
        """The battle server's clock, in milliseconds."""
        return (int(time.monotonic() * 1000) + self.clock + 2**31) % 2**32 - 2**31

    def stand(self):
        """Sends moves as an honest client does."""
        if not self.is_alive or time.monotonic() < self.next_move:
            return
        self.next_move = time.monotonic() + 0.05
        self.sequence = (self.sequence + 1) % 256
        for bot, place in [(None, self.place), *self.bots.items()]:
            place = [round(metres * 100) for metres in place]
            move = {0: ByteArray(struct.pack(">B3h3B", self.sequence, *place, 128, 0, 0))}
            self.send(160, move if bot is None else {**move, 1: Byte(bot)})

    def walk(self, goal, metres_a_second=4):
        way = [to - at for to, at in zip(goal, self.place)]
        seconds = sum(axis * axis for axis in way) ** 0.5 / metres_a_second
        begin, start = self.place, time.monotonic()
        while (share := (time.monotonic() - start) / max(seconds, 0.01)) < 1 and self.is_alive:
            self.place = [at + axis * share for at, axis in zip(begin, way)]
            yield

    # --- receiving

    def service(self):
        if not self.socket:
            return
        try:
            while data := self.socket.recv(65536):
                self.received += data
            self.is_gone = True
        except BlockingIOError:
            pass
        except OSError:
            self.is_gone = True
        while len(self.received) >= 4:
            (size,) = struct.unpack_from(">I", self.received)
            if len(self.received) < 4 + size:
                break
            self.take(Reader(self.received[4 : size]))  # without its checksum
            self.received = self.received[4 + size :]
        self.stand()

    def wait(self, condition, what, seconds=30):
        end = time.monotonic() + seconds
        while not condition():
            self.service()
            if self.is_gone or time.monotonic() > end:
                raise RuntimeError(f"{self.name} has waited in vain for {what}")
            time.sleep(0.005)

    def take(self, reader):
        kind = reader.number("B")
        if kind == WELCOME:
            self.clock = reader.number("I") - int(time.monotonic() * 1000)
            self.is_welcome = True
        elif kind == GOODBYE:
            self.is_gone = True
        elif kind == RESPONSE:
            code, result = reader.number("B"), reader.number("h")
            reader.value()
            self.on_answer(code, result, reader.value())
        elif kind == EVENT:
            self.on_event(reader.number("B"), reader.value())

    def on_answer(self, code, result, parameters):
        self.answers.append((code, result, parameters))
        if self.application != "BATTTLE":
            return
        if code == 229 and result == 0:  # he is in a room
            self.actor = parameters[254]
            if parameters.get(236) == PLAYING:
                self.send(140, {})
        elif code == 154 and result == 0:  # the owner learns the damage of an explosion from the response
            self.count_losses(parameters.get(3) or [])

    def on_event(self, code, parameters):
        self.heard[code] += 1
        if self.application != "BATTTLE":
            return
        if code == 250 and parameters[236] == PLAYING:
            self.send(140, {})
        elif code == 84:
            self.is_playing = True
        elif code == 100:
            actor, spawn = parameters[254], parameters[245]
            place = [spawn[237][axis] for axis in (1, 2, 3)]
            if actor == self.actor:
                self.place = place
                self.is_alive = True
            elif actor in self.called:
                self.bots[actor] = place
        elif code == 160:
            entries = bytes(parameters.get(0) or [])
            for actor, x, y, z in struct.iter_unpack(">B3h3x", entries[: len(entries) // 10 * 10]):
                self.enemies[actor] = [x / 100, y / 100, z / 100]
        elif code == 95:
            death = parameters[245]
            self.kills.append((death.get(97), death.get(94)))
            self.bots.pop(death.get(94), None)
            if death.get(94) == self.actor:
                self.is_alive = False
        elif code == 97:
            self.count_losses(parameters.get(86) or [])
        elif code == 26:
            self.drops[parameters[1][0]] = parameters[1]
        elif code == 104:
            self.units[parameters[1]] = parameters
        elif code in (105, 112):
            self.units.pop(parameters[1], None)
        elif code == 103 and parameters.get(8):
            self.count_losses([parameters[8]])
        elif code == 106:
            self.count_losses(parameters.get(3) or [])

    def count_losses(self, targets):
        for target in targets:
            kind, health, armour = target.read("B2h")
            victim = target.content[-1] if kind & 15 == 1 else None
            if victim == self.actor:
                self.lost += health + armour

    def spawn(self):
        if not self.is_alive:
            self.send(150, {98: Byte(0)})

    def spawn_bots(self):
        """Tries all actors, because the server ignores him for those of other clients."""
        self.called = set(range(1, 12)) - {self.actor}
        for bot in self.called - set(self.bots):
            self.send(150, {98: Byte(0), 254: Byte(bot)})

    def units_of(self, actor, kind=None):
        return [id for id, unit in self.units.items() if unit.get(12) == actor and kind in (None, unit[2])]


def nonsense():
    """A random value of any type that the encoding has."""
    return random.choice(
        [None, True, 0, -1, 2**31 - 1, 1e38, float("nan"), float("inf"), "", "../" * 40, {}, {1: 2}, [], Byte(255)]
    )
