/*
 * Packs values into a byte message for KSocketClient, or takes one apart. The constructor fixes
 * the direction: only one of writer and reader exists, and a call for the other direction throws.
 * Nothing in the bytes names a field or its type, so reads must follow the order and widths of the
 * writes.
 */
using System.Buffers.Binary;
using System.Text;

namespace Varrowmede.Net.Sockets;

/// <summary>Writes or reads a binary message. Whole numbers stand with their lowest byte first, others with their highest.</summary>
public sealed class KByteBuffer : IDisposable
{
    private readonly MemoryStream stream;
    private readonly BinaryWriter? writer;
    private readonly BinaryReader? reader;

    /// <param name="content">What is read; without it the buffer is written.</param>
    public KByteBuffer(byte[]? content = null)
    {
        // A given array is wrapped, not copied, so it must not change while it is read.
        stream = content == null ? new MemoryStream() : new MemoryStream(content);
        if (content == null)
            writer = new BinaryWriter(stream);
        else
            reader = new BinaryReader(stream);
    }

    private BinaryWriter Writer => writer ?? throw new InvalidOperationException("This buffer is read.");

    private BinaryReader Reader => reader ?? throw new InvalidOperationException("This buffer is written.");

    public void WriteByte(byte value) => Writer.Write(value);

    public void WriteShort(ushort value) => Writer.Write(value);

    public void WriteInt(int value) => Writer.Write(value);

    public void WriteLong(long value) => Writer.Write(value);

    public void WriteFloat(float value)
    {
        Span<byte> bytes = stackalloc byte[sizeof(float)];
        // 1f becomes 3F 80 00 00, whereas WriteInt(1) gives 01 00 00 00.
        BinaryPrimitives.WriteSingleBigEndian(bytes, value);
        Writer.Write(bytes);
    }

    public void WriteDouble(double value)
    {
        Span<byte> bytes = stackalloc byte[sizeof(double)];
        BinaryPrimitives.WriteDoubleBigEndian(bytes, value);
        Writer.Write(bytes);
    }

    /// <summary>The number of its bytes comes first and has to fit into 16 bits.</summary>
    public void WriteString(string value)
    {
        var bytes = Encoding.UTF8.GetBytes(value);
        // Counts UTF-8 bytes, not characters: "é" goes out as 02 00 C3 A9. Above 65535 the cast
        // throws before anything is written.
        WriteShort(checked((ushort)bytes.Length));
        WriteBytes(bytes);
    }

    /// <summary>
    /// Writes no length; for the parameterless ReadBytes the caller puts one before it with
    /// WriteInt.
    /// </summary>
    public void WriteBytes(byte[] value) => Writer.Write(value);

    public byte ReadByte() => Reader.ReadByte();

    public ushort ReadShort() => Reader.ReadUInt16();

    public int ReadInt() => Reader.ReadInt32();

    public long ReadLong() => Reader.ReadInt64();

    public float ReadFloat() => BinaryPrimitives.ReadSingleBigEndian(ReadBytes(sizeof(float)));

    public double ReadDouble() => BinaryPrimitives.ReadDoubleBigEndian(ReadBytes(sizeof(double)));

    public string ReadString() => Encoding.UTF8.GetString(ReadBytes(ReadShort()));

    /// <summary>As many as the number before them says.</summary>
    public byte[] ReadBytes() => ReadBytes(ReadInt());

    public byte[] ReadBytes(int length)
    {
        // At the end of the stream BinaryReader returns fewer bytes without complaint, so the
        // length is compared to keep a truncated message from passing as a whole one.
        var bytes = Reader.ReadBytes(length);
        return bytes.Length == length ? bytes : throw new EndOfStreamException();
    }

    /// <summary>Everything written so far.</summary>
    public byte[] ToBytes()
    {
        Writer.Flush();
        return stream.ToArray();
    }

    public void Dispose() => stream.Dispose();
}
