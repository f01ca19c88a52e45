namespace Movra.Game;

/// <summary>Counts the wood, maize and stone that the hero carries. The server doesn't store these numbers.</summary>
public class ResController : XSmartBehaviour
{
    private PropController m_propCtrl => Object.GetPropController();

    public int GetWood() => Get(ResPileController.RES_WOOD_NAME);

    public int GetMaize() => Get(ResPileController.RES_MAIZE_NAME);

    public int GetStone() => Get(ResPileController.RES_STONE_NAME);

    public void AddWood(int wood) => Add(ResPileController.RES_WOOD_NAME, wood);

    public void AddMaize(int num) => Add(ResPileController.RES_MAIZE_NAME, num);

    public void AddStone(int num) => Add(ResPileController.RES_STONE_NAME, num);

    public bool ReduceWood(int wood) => Reduce(ResPileController.RES_WOOD_NAME, wood);

    public bool ReduceMaize(int num) => Reduce(ResPileController.RES_MAIZE_NAME, num);

    public bool ReduceStone(int num) => Reduce(ResPileController.RES_STONE_NAME, num);

    public int Get(string resource) => m_propCtrl.GetInt(resource);

    public void Add(string resource, int amount) => m_propCtrl.SetInt(resource, Get(resource) + amount);

    /// <summary>
    /// Subtracts an amount. Returns false, without a change, if the hero carries less than the amount.
    /// </summary>
    public bool Reduce(string resource, int amount)
    {
        var isEnough = Get(resource) >= amount;
        if (isEnough)
            Add(resource, -amount);
        return isEnough;
    }
}
