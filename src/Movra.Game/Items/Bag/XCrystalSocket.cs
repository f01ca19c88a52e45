namespace Movra.Game;

/// <summary>A socket that shows one crystal, or a plus sign while it is empty.</summary>
public sealed class XCrystalSocket : XUIBehaviour
{
    /// <param name="id">The crystal's item id; null for an empty socket.</param>
    public void Show(string? id)
    {
        var box = xWidget<XZubViewBox>("vb");
        xSubObject("Add").SetActive(id is null);
        if (id is null)
            box.Clear();
        else
            box.SetItem(id, 0);
    }
}
