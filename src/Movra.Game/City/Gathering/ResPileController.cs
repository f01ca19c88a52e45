namespace Movra.Game;

/// <summary>
/// Shows the pile of resources on the hero's back, and lets pieces fly from the pile to buildings that need them.
/// </summary>
public sealed class ResPileController : XSmartBehaviour
{
    public const string RES_WOOD_NAME = "res_wood";
    public const string RES_MAIZE_NAME = "res_maize";
    public const string RES_STONE_NAME = "res_stone";

    private const int maxWoodCount = 12;
    private const int Columns = 2;
    private const float WoodRadius = 0.1f;

    /// <summary>The resources, in the order in which the hero delivers them.</summary>
    private static readonly (string Name, string Piled, string Flying)[] s_resources =
        [(RES_WOOD_NAME, "wood/mutou_b", "wood/mutou_b"), (RES_MAIZE_NAME, "maize_c", "maize_b"),
            (RES_STONE_NAME, "stone_c", "stone_b")];

    private readonly List<SceneObject> m_pieces = [];
    private SceneObject? m_woodPileRoot;

    /// <summary>The topmost piece; null for an empty pile.</summary>
    public SceneObject? flyPos => m_pieces.Count > 0 ? m_pieces[^1] : null;

    /// <summary>The resource to deliver next; null if the hero carries nothing.</summary>
    public static string? NextResource => Array.Find(s_resources, static entry => Carried.Get(entry.Name) > 0).Name;

    private static ResController Carried => GlobalManager.main_actor!.Need<ResController>();

    /// <param name="currentNum">Number of the piece, starting from 1.</param>
    public static Vector3 GetWoodPos(int totalN, int column, int currentNum, float woodRadius)
    {
        var (stack, layer) = Math.DivRem(Math.Min(totalN, currentNum) - 1, totalN / column);
        return new Vector3(0, stack + layer * 2, Math.Min(column, stack) * 2) * woodRadius;
    }

    /// <summary>
    /// Takes a piece from the hero and lets it fly to the target. Returns false if the hero has no such resource.
    /// </summary>
    public static bool Spend(string resource, SceneObject target, StdCallbackFunc? arrived)
    {
        if (InputMgr.instance.mainHero is not { } hero || Carried.Get(resource) < 1)
            return false;
        var piece = ResDropItem.Create(Array.Find(s_resources, entry => entry.Name == resource).Flying, resource, 0);
        var top = (hero.Need<ResPileController>().flyPos ?? hero).Transform;
        (piece.Transform.Position, piece.Transform.Rotation, piece.Transform.LocalScale) =
            (top.Position, top.Rotation, top.WorldScale);
        piece.SplineFlyTo(target, arrived, piece.Transform.Right);
        return Carried.Reduce(resource, 1);
    }

    protected override void OnStart()
    {
        // Don't show a pile on heroes in battles, whose models have no "woodPileRoot".
        if ((m_woodPileRoot = Object.FindDeep("woodPileRoot")) == null)
            return;
        var store = GlobalManager.main_actor!.GetPropController();
        foreach (var (name, piled, _) in s_resources)
        {
            store.SetPropertyChangeEventListener(name, this, _ => UpdatePile(piled, Carried.Get(name)));
            if (Carried.Get(name) > 0)
                UpdatePile(piled, Carried.Get(name));
        }
    }

    private void UpdatePile(string template, int count)
    {
        for (; m_pieces.Count > count; m_pieces.RemoveAt(m_pieces.Count - 1))
            Destroy(m_pieces[^1]);
        for (var n = m_pieces.Count + 1; n <= Math.Min(count, maxWoodCount); n++)
        {
            var piece = GlobalManager.CreateTemplate(m_woodPileRoot, template)!;
            (piece.Name, piece.Transform.LocalPosition) =
                ("wood_" + n, GetWoodPos(maxWoodCount, Columns, n, WoodRadius));
            m_pieces.Add(piece);
        }
    }
}
