namespace Movra.Server;

internal sealed partial class BuildingAction
{
    private Institute Institute => new(Player);

    public void studyTech() => Reply["end_time"] = StartResearch(atOnce: false);

    /// <summary>
    /// Finishes the running research for diamonds. If there is none, researches the requested technology at once
    /// instead, also for diamonds.
    /// </summary>
    public void immediatelyStudyTech()
    {
        var slotId = Form.Id("build_idu");
        if (Institute.IsBusy(slotId))
            FinishResearch(slotId, atOnce: true);
        // Does nothing if "running" is 1: the client wanted to finish research that has ended by itself in the
        // meantime.
        else if (Form.Int("running") == 0)
            StartResearch(atOnce: true);
        Reply["end_time"] = Now;
    }

    /// <summary>Finishes research for free if its remaining time is short enough.</summary>
    public void freeTech()
    {
        var slotId = Form.Id("build_idu");
        var secondsLeft = Player.GetBuilding(slotId, Institute.BuildingType).Long("end_time") - Now;
        if (secondsLeft > Player.FreeSpeedUpSeconds)
            throw TooEarly("msg_code_434", Now + secondsLeft);
        FinishResearch(slotId, atOnce: false);
    }

    private void FinishResearch(string slotId, bool atOnce)
    {
        var institute = Player.GetBuilding(slotId, Institute.BuildingType);
        if (atOnce)
            NewBill().PayAtOnce(institute.Long("end_time") - Now);
        institute["end_time"] = Math.Min(Now, institute.Long("end_time"));
        Institute.CatchUp();
    }

    private long StartResearch(bool atOnce)
    {
        var (slotId, tech) = (Form.Id("build_idu"), Form.Id("tech_id"));
        Player.GetBuilding(slotId, Institute.BuildingType);
        var row = Institute.RowsOf(tech).Tree((Player.Data.Int("techView.tech." + tech) + 1).ToString());
        if (row == null || Institute.IsBusy(slotId))
            throw new RefusalException("msg_impossible_upgrade");
        if (Player.FinishedLevel(slotId) < row.Int("up_need_buildlv")
            || row["need_tech"].Amounts()
                .Any(prerequisite => Player.Data.Int("techView.tech." + prerequisite.Id) < prerequisite.Amount))
            throw new RefusalException("msg_code_102");
        var seconds = BuffRule.ReduceAndRound(row.Long("need_time"), Player.GetBuffAsFloat("10_spd_technology"));
        var bill = NewBill().Add(row["need_res"]);
        if (atOnce)
            bill.PayAtOnce(seconds <= Player.FreeSpeedUpSeconds ? 0 : seconds);
        else
            bill.Pay();
        return Institute.StartResearch(slotId, tech, atOnce ? 0 : seconds);
    }
}
