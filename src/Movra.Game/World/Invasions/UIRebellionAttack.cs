/*
 * Follows the event by asking for its state again and again: polling and the ends of countdowns
 * both lead to RefreshView, and its reply to UpdateView. That method updates the scores first and
 * then picks a panel from the phase and the "rebel" record. CallRebels, behind StartBtn, asks for
 * confirmation, and the reply to the started attack goes straight to UpdateActivityView.
 */
namespace Movra.Game;

/// <summary>Shows the event in which rebels attack an alliance in waves, and lets officers start the attack.</summary>
[RequiresChild("phases/StartView")]
public class UIRebellionAttack : EventScreen
{
    public const int MinCastleLevel = 14;

    private const int Running = 1, StartsSoon = 2;

    public static void Show() => Open("RebellionAttackUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowSampleRewards(EventEntrance.Rebels);
        xSubObject("phases").ShowOnly("");
        RefreshView();
        Poll(RefreshView);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn",
            static () => UIRule.Show(RULE_TYPE.COMMON, Text("activity_traitor_rule"), "station_function_12"));
        OnTap("StartBtn", CallRebels);
    }

    private void RefreshView() => Activities.UpdateRebellionAttackView(WhileOpen(UpdateView));

    private void UpdateView(JsonTree reply)
    {
        SetRankingBtn(reply);
        var phase = reply.GetInt("fn");
        // Phase 1 with a wave shows ActivityView, phase 1 without one StartView, and phase 2
        // StartingSoonView. With other phases the panel stays as it was.
        if (phase == Running && !reply.SubTree("rebel").IsEmpty)
        {
            UpdateActivityView(reply);
        }
        else if (phase is Running or StartsSoon)
        {
            ShowPhase(phase == Running ? "StartView" : "StartingSoonView",
                phase == Running ? "dekaron_tips5" : "word_StartSoon", reply.GetInt("last_time"));
            // The button needs both "call_rebel" and rank R4 or R5, but the note below depends on
            // "call_rebel" alone, so other members can also read that the rebels await a call.
            SetActive("StartBtn", reply.GetBool("call_rebel") && Player.GetUnionController().IsR4R5);
            SetText("callNote", Text(reply.GetBool("call_rebel") ? "rebels_wait_for_call" : "rebels_over"));
        }
    }

    private void SetRankingBtn(JsonTree reply)
    {
        var ranking = new JsonTree();
        foreach (var key in (string[])["guild_score", "person_score", "win_num"])
        {
            ranking[key] = reply.GetInt(key);
            SetText(key, $"{reply.GetInt(key):N0}");
        }
        // Ranks are read as strings because a missing rank can arrive as "False" or as empty text.
        // Those become "0", while "12" stays "12".
        foreach (var rank in (string[])["guild_rank", "person_rank"])
            ranking[rank] = reply.GetString(rank) is not ("" or "False" or "false") and var value ? value : "0";
        UIMgr.instance.OnEvent(UIRankingAward.Screen, nameof(UIRankingAward.RefreshView), ranking);
        // Set again for each reply, so that the button opens the ranking with the newest numbers.
        OnTap("RankingsBtn", () => UIRankingAward.Show(ranking, "DefReward"));
    }

    private void UpdateActivityView(JsonTree reply)
    {
        var (wave, secondsLeft) = (reply.SubTree("rebel"), reply.GetInt("guild_last_time"));
        ShowPhase("ActivityView", "activity_traitor_tips4", secondsLeft);
        SetText("AtkWave", Text("activity_traitor_wave_num", wave.GetString("index")));
        SetText("X", "[U]X:" + wave.GetInt("x"));
        SetText("Y", "[U]Y:" + wave.GetInt("y"));
        // UpdateView passes only replies with a wave, but the reply to StartRebellionAttack
        // arrives unchecked, so the wave can be empty here and the tap then gets no action.
        OnTap("vectorBtn",
            wave.IsEmpty ? null : () => GoToMap(wave.GetInt("x"), wave.GetInt("y"), wave.GetInt("k")));
        Object.StartCountdown("NextAtkTime", wave.GetInt("next_time"), null, "activity_traitor_wave_next");
        // The default of -1 tells a missing time from 0 and skips this refresh. With 40 seconds to
        // the next wave and 90 to the end, the view refreshes after 40.
        if (wave.GetInt("next_time", -1) is >= 0 and var nextWaveSeconds)
            RefreshAfter(Math.Min(nextWaveSeconds, secondsLeft), RefreshView);
    }

    private void ShowPhase(string panel, string captionKey, int seconds)
    {
        xSubObject("phases").ShowOnly(panel);
        Object.StartCountdown("CountDown", seconds, null, captionKey);
        RefreshAfter(seconds, RefreshView);
    }

    private void CallRebels()
    {
        // At castle level 13 the box shows the other text and OK has no action; from 14 on, OK
        // starts the attack.
        var mayCall = Player.GetZubCityController().castleLevel >= MinCastleLevel;
        UIMgr.instance.ShowOKCancelMessageBox(
            Text(mayCall ? "activity_traitor_tips3" : "traitor_def_tips2"),
            mayCall ? () => Activities.StartRebellionAttack(WhileOpen(UpdateActivityView)) : null, null, "word_prompt");
    }
}
