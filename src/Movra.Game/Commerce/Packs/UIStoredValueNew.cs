namespace Movra.Game;

/// <summary>The packs that can be bought.</summary>
public class UIStoredValueNew : XUI
{
    public static void Show() => UIMgr.instance.ShowUI("StoredValueNewUI");

    /// <param name="recenterType">The kind of packs to begin with.</param>
    /// <param name="error">A text that tells why the player comes here.</param>
    public static void Show(string recenterType, string error) =>
        UIMgr.instance.ShowUI("StoredValueNewUI", JsonTree.Create("recenterType", recenterType, "error", error));
}
