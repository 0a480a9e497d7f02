/*
 * Checks the two forms in which messages travel, the short binary one and the packed one, and the
 * reader and writer beneath them. Messages are turned into bytes or compressed text and back, and
 * the results compared, including input that is cut off, too long or unknown.
 */
using Tarvik.Services.Network;

namespace SdkTests;

public class MessageTests
{
    const int HeaderBytes = 61;

    [Fact]
    public void TheShortFormIsTheHeaderAndTheBody() => Rig.Run(() =>
    {
        byte[] ping = new ZPing { scene_name = "Main" }.ToBytes();
        // The body is a two-byte length, low byte first, and the text: 61 + 2 + 4 = 67 bytes.
        Assert.Equal(HeaderBytes + 2 + 4, ping.Length);
        Assert.Equal([4, 0, (byte)'M', (byte)'a', (byte)'i', (byte)'n'], ping[HeaderBytes..]);

        // The transport is the field after the two empty texts; the server may send kinds that this version doesn't know.
        ping[4] = 7;
        // The unknown 7 is read as UDP. A cut at 40 bytes falls inside the header and must throw.
        var pong = new ZPong();
        pong.FromBytes(ping);
        Assert.Equal((TransportType.UDP, "", -1), (pong.transport, pong.sessionId, pong.numberClone));
        Assert.ThrowsAny<ArgumentException>(() => pong.FromBytes(ping[..40]));
    });

    [Fact]
    public void ATextOfTheGreatestLengthSurvivesAndALongerOneIsRefused()
    {
        var writer = new ZBinaryWriter(4);
        // "ß" takes two bytes in UTF-8, so this is 2 × 32,767 + 1 = 65,535 bytes, the most a
        // two-byte length can tell. One byte more overflows. The writer starts at 4 and has to
        // grow.
        writer.WriteString(new string('ß', 32_767) + "s");
        writer.WriteVector3(new Vector3(1, -2, 0.5f));
        writer.WriteBytes([1, 2]);
        var reader = new ZBinaryReader(writer.ToArray());
        Assert.Equal((32_768, new Vector3(1, -2, 0.5f)), (reader.ReadString().Length, reader.ReadVector3()));
        Assert.Equal([1, 2], reader.ReadBytes());
        Assert.Throws<OverflowException>(() => writer.WriteString(new string('s', 65_536)));
    }

    [Fact]
    public void APackedMessageComesBackWhole() => Rig.Run(() =>
    {
        var sent = new CSInitSession { sessionId = "S", messageId = "M", csSequence = 5, watingSCMessage = "z_pong" };
        var packed = new GzipCompressor().Compress(sent);
        Assert.Equal(("z_cs_init_session", null), (packed.cs_event, packed.messageId));
        // Unpacked under a name that Decompress knows, then copied onto a CSInitSession, so that
        // the same type is compared on both sides.
        var back = new GzipCompressor().Decompress(new() { sc_event = "z_pong", sc_data = packed.cs_data });
        Assert.Equal(sent.ToJson(), new CSInitSession().CopyAllProperties(back).ToJson());
    });

    [Fact]
    public void ATextThatUnpacksWithoutEndIsRefused() => Rig.Run(() =>
    {
        // The spaces alone reach the limit and the JSON around them exceeds it, yet they pack into
        // less than a million characters. The refusal must therefore go by the unpacked size.
        var bomb = new GzipCompressor().Compress(new CSActionLog(new string(' ', GzipCompressor.LargestText), ""));
        Assert.InRange(bomb.cs_data!.Length, 1, 1_000_000);
        Assert.Throws<InvalidDataException>(() => new GzipCompressor().Decompress(new() { sc_event = "z_pong", sc_data = bomb.cs_data }));
        Assert.Throws<InvalidDataException>(() => new GzipCompressor().Decompress(new() { sc_event = "unheard of", sc_data = "" }));
    });
}
