namespace Movra.Game;

/// <summary>The lord's talents.</summary>
public class LordGeniusController : XActorBehaviour
{
    /// <summary>Gives the lord his talent points back.</summary>
    /// <param name="type">"1" uses the item for it, "2" pays.</param>
    public void ResetLordGenius(string type, StdCallbackFunc? cb) =>
        GlobalManager.requestMgr.Request("LordAction.geniusReset", JsonTree.Create("type", type), (_, _, _, reply) =>
        {
            Object.GetPropController()!.UpdatePropertySet(new JsonTree
            {
                ["genius_point"] = reply.GetInt("genius_point"), ["genius"] = new JsonTree(), ["genius_page.used_point"] = 0,
            });
            cb?.Invoke();
        });
}
