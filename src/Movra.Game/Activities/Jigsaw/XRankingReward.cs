namespace Movra.Game;

/// <summary>A row that shows a range of ranks and their rewards.</summary>
public class XRankingReward : Component
{
    public void SetItem(int min, int max, JsonTree reward)
    {
        Object.ShowRank(min, max);
        Object.ShowGoods("Rewards", JsonTree.ToID_CountArray(reward));
    }
}
