using System.IO.Compression;
using System.Runtime.InteropServices;

namespace Movra.Game;

/// <summary>
/// The tiles of one map by cell index, as stored by the packer: the ground in layer 0, and what grows on it in layer 1.
/// </summary>
public sealed class MapLayerDataSet
{
    private const int CellCount = 262 * 1036;

    private readonly int[] m_tiles = new int[2 * CellCount];

    /// <param name="name">The name of a map in content/maps/maps.json. A map without a file has no tiles.</param>
    public MapLayerDataSet(string name)
    {
        if (AssetStore.Current.Load<TextAsset>("maps/" + name) is not { } packed)
            return;
        using var stream = new DeflateStream(new MemoryStream(packed.Bytes), CompressionMode.Decompress);
        stream.ReadExactly(MemoryMarshal.AsBytes(m_tiles.AsSpan()));
    }

    public int GetGridID(int layerIdx, int gridIdx) =>
        gridIdx is >= 0 and < CellCount ? m_tiles[layerIdx == 0 ? gridIdx : CellCount + gridIdx] : 0;
}
