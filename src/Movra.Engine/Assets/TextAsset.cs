using System.Text;

namespace Movra.Engine.Assets;

/// <summary>A text file or binary file.</summary>
public sealed class TextAsset(byte[] bytes) : Asset
{
    private string? _text;

    public byte[] Bytes => bytes;

    public string Text => _text ??= Read();

    private string Read()
    {
        using var reader = new StreamReader(new MemoryStream(bytes), Encoding.UTF8,
            detectEncodingFromByteOrderMarks: true);
        return reader.ReadToEnd();
    }
}
