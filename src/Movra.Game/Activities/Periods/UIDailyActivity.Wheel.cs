/*
 * Runs the wheel tab: it draws the slots, the chests with their progress bar, and the two spin
 * buttons. A tap on a button sends the lottery request, and the reply feeds SpinPrizeWheel, which
 * plays the draws one by one before the prizes are shown. UpdateWheelProgress redraws everything
 * that depends on the number of spins made, so it runs both when the tab opens and when the
 * wheel's stored progress changes.
 */
namespace Movra.Game;

// The lucky wheel, and the chests that the player earns by spinning it.
public partial class UIDailyActivity
{
    private const int MultiSpinCount = 5;
    private const float PauseAfterSpin = 0.8f;

    private XPrizeWheel PrizeWheel => xWidget<XPrizeWheel>("Roulette");

    private static int SpinsLeft => Periods.m_userActivityData.GetInt(WheelEvent + ".lastNum");

    private void ShowWheel()
    {
        PrizeWheel.Show(Table("turntable").SubTrees().Select(static slot => slot.Row.Goods("reward")[0]));
        UpdateWheelProgress();
    }

    private void UpdateWheelProgress()
    {
        var boxes = Periods.GetGoalProgress(WheelEvent);
        var chestRows = Periods.m_periodActivityData.SubTree(WheelEvent + ".level");
        var spins = boxes.FirstOrDefault()?.GetInt("hasNum") ?? 0;
        var fill = 0f;
        var goal = 0;
        // Each chest owns an equal share of the bar, filled by the progress from the previous goal
        // to its own. With goals 5 and 10 and 7 spins, the shares are 1/2 and 0.4/2, so the bar
        // stands at 0.7. The boxes must come in rising goal order, because goal carries over from
        // one to the next and ends as the last goal, shown in the text below.
        List("Boxes").Fill(boxes, (chest, box) =>
        {
            var index = box.GetInt("index");
            var previous = goal;
            var isTaken = box.GetInt("status") == 1;
            goal = chestRows.GetInt($"{index}.goalnum");
            fill += Math.Clamp((float)(spins - previous) / Math.Max(1, goal - previous), 0, 1) / boxes.Count;
            chest.ShowChest(goal, chestRows.SubTree($"{index}.reward"), isTaken, isTaken || box.GetInt("can") != 1
                ? null
                : () => Periods.GetDailyActivityReward(WheelEvent, index, WhileOpen(static _ => PlaySuccessSound())));
        });
        xWidget<ProgressBar>("TaskProgress").Value = fill;
        SetText("ProgressValue", $"{spins}/{goal}");
        SetText("TurnBtn/Num", SpinsLeft);
        var rules = Table("kelda_rule");
        SetActive("zhekou", spins == 1);
        // The first spin is free, the second costs second_cost and later ones turntable_cost. The
        // multi-spin gets neither reduction and costs five times turntable_cost.
        UpdateSpinButton("turnOnce", 1, spins == 0 ? 0 : rules.GetInt(spins == 1 ? "second_cost" : "turntable_cost"));
        UpdateSpinButton("turnMulti", MultiSpinCount, MultiSpinCount * rules.GetInt("turntable_cost"));
    }

    private static void PlaySuccessSound() =>
        UIMgr.instance.PlaySound("sound/sound_success1", OtherManager.Voice_Sound);

    private void UpdateSpinButton(string button, int count, int price)
    {
        xSubObject(button).SetText("Cost",
            price == 0 ? Text("free_shop") : Diamonds < price ? $"[FF8A78]{price}" : $"{price}");
        OnTap(button, () =>
        {
            // Read at the tap, not when the button was drawn, so spins used since then count.
            if (SpinsLeft < count)
                ShowMessage("time_rest_insuffit");
            else
                Periods.LuckyWheelLottery(count, WheelEvent, new XUIEventCallback(null, reply => StartPrizeAnimation(
                    () => StartRoutine(SpinPrizeWheel(reply)),
                    () => ShowPrizes(ZubItemController.GetGains(reply.GetSubJsonTreeList("syncItem"))))));
        });
    }

    private IEnumerator SpinPrizeWheel(JsonTree reply)
    {
        // Each entry names a slot counted from 1 and how often it was hit: id 3 with count 2
        // becomes slot 2 twice. The shuffle then mixes the repeats, which would otherwise come in
        // a row.
        var drawn = reply.Goods("IDs")
            .SelectMany(static slot => Enumerable.Repeat(slot.id.AsNumber() - 1, slot.count)).ToList();
        XUtil.Shuffle(drawn);
        // ReloadWhenIdle reads this block as the sign that the wheel is turning, so it must stay
        // on until the last pause is over.
        SetActive("FullScreenBlock", true);
        PrizeWheel.HideDrawCounts();
        foreach (var (i, slot) in drawn.Index())
        {
            yield return PrizeWheel.Spin(slot);
            // Passes how often this slot has been hit so far: for draws 2, 4, 2 the third spin
            // passes 2. A single draw passes 0.
            PrizeWheel.ShowGetItemFx(slot, drawn.Count > 1 ? drawn.Take(i + 1).Count(hit => hit == slot) : 0);
            yield return Wait.Seconds(PauseAfterSpin);
        }
        SetActive("FullScreenBlock", false);
        PlaySuccessSound();
        EndPrizeAnimation();
    }
}
