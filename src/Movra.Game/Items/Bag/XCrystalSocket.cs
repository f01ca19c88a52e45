namespace Movra.Game;

/// <summary>A place for one crystal, with a plus while it is empty.</summary>
public sealed class XCrystalSocket : XUIBehaviour
{
    /// <param name="id">Null for none.</param>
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
