namespace Movra.Game;

// The ladder of prizes, and the prizes that the player has won.
public partial class UIFateDice
{
    private const float rewardScale = 1.2f, scaleTime = 0.3f, moveDistance = 50, moveTime = 0.6f;

    private XList Ladder => List("RewardList");

    private IEnumerable<DiceRewardFly> Winnings =>
        xSubObject("RewardItem").GetSubObjects().Select(static prize => prize.Need<DiceRewardFly>());

    private Widget GetPrizeBox(int level) => Ladder[level - 1].GetWidget<Widget>("vb");

    private void UpdateReward()
    {
        Tween.StopAll(Object, nameof(RefreshReward));
        FillLadder();
        // Enlarges the current prize, if there is one: the server may send fewer levels than expected.
        Ladder.children.ElementAtOrDefault(currentLevel - 1)?.GetWidget<Widget>("vb").Object.SetScale(rewardScale);
    }

    private void FillLadder() => Ladder.Fill(DiceData.SubTree("reward").SubTrees(), (rung, level) =>
    {
        var isCurrent = level.Key.AsNumber() == currentLevel;
        rung.GetWidget<XZubViewBox>("vb").SetItem(level.Row.GetString("item_id"), level.Row.GetInt("item_num"),
            true, true);
        rung.SetActive("vb/selected", isCurrent);
        rung.SetActive("shine", isCurrent);
    });

    /// <summary>
    /// Replaces the prizes with an animation: the old prizes rise and fade out, then the new prizes sink into place.
    /// </summary>
    private void RefreshReward()
    {
        Tween.StopAll(Object, nameof(RefreshReward));
        foreach (var rung in Ladder)
            Tween.Scale(rung.Object.Need("vb"), Vector3.One, scaleTime);
        AnimateBoxes(0, 1).Delay(scaleTime).Then(() =>
        {
            FillLadder();
            SetBoxHeight(1);
            AnimateBoxes(1, 0)
                .Then(() => Tween.Scale(GetPrizeBox(currentLevel).Object, Vector3.One * rewardScale, scaleTime));
        });

        Tween AnimateBoxes(float from, float to) =>
            Tween.Value(from, to, moveTime, SetBoxHeight, Object).Named(nameof(RefreshReward));

        void SetBoxHeight(float progress)
        {
            for (var level = 1; level <= Ladder.count; level++)
                (GetPrizeBox(level).Transform.LocalPosition, GetPrizeBox(level).Alpha) =
                    (new Vector3(0, progress * moveDistance, 0), 1 - progress);
        }
    }

    private void ShowVictoryReward(bool flies)
    {
        var slots = xSubObject("VictoryPoint").GetSubObjects().ToList();
        for (var i = 0; i < slots.Count; i++)
            slots[i].SetActive(i < currentLevel);
        foreach (var (i, icon) in Winnings.Take(currentLevel).Index())
        {
            var (id, num) =
                (DiceData.GetString($"reward.{i + 1}.item_id"), DiceData.GetInt($"reward.{i + 1}.item_num"));
            slots[i].Need<Widget>().UpdateLayout();
            GetPrizeBox(i + 1).UpdateLayout();
            var target = slots[i].Transform.Position;
            var shine = slots[i].Need("shine");
            shine.SetActive(true);
            if (flies)
                icon.RewardFlyOut(id, num, GetPrizeBox(i + 1).Transform.Position, target, i >= Levels / 2, shine);
            else
                icon.Show(id, num, target);
        }
    }

    private void RecycleVictoryReward()
    {
        xSubObject("VictoryPoint").ShowOnly("");
        foreach (var icon in Winnings.Where(static icon => icon.Object.ActiveSelf))
            icon.RecycleFly(false, xSubObject("RecyclePoint"));
    }

    private void HideVictoryReward()
    {
        xSubObject("VictoryPoint").ShowOnly("");
        foreach (var icon in Winnings)
            icon.Hide();
    }
}
