namespace Movra.Game;

/// <summary>A range of places with what they win.</summary>
public class XRankingReward : Component
{
    public void SetItem(int min, int max, JsonTree reward)
    {
        Object.ShowRank(min, max);
        Object.ShowGoods("Rewards", JsonTree.ToID_CountArray(reward));
    }
}
