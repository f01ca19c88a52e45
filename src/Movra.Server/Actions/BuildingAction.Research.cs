namespace Movra.Server;

internal sealed partial class BuildingAction
{
    private Institute Institute => new(Player);

    public void studyTech() => Reply["end_time"] = StartStudy(atOnce: false);

    /// <summary>
    /// Finishes the running study for diamonds. If none is running, studies the requested technology at once instead.
    /// </summary>
    public void immediatelyStudyTech()
    {
        var idu = Form.Id("build_idu");
        if (Institute.IsBusy(idu))
            FinishStudy(idu, atOnce: true);
        // Does nothing if the client wanted to finish a running study ("running" is 1), because it has ended in the
        // meantime.
        else if (Form.Int("running") == 0)
            StartStudy(atOnce: true);
        Reply["end_time"] = Now;
    }

    public void freeTech()
    {
        var idu = Form.Id("build_idu");
        var secondsLeft = Player.Building(idu, Institute.Type).Long("end_time") - Now;
        if (secondsLeft > Player.FreeTime)
            throw TooEarly("msg_code_434", Now + secondsLeft);
        FinishStudy(idu, atOnce: false);
    }

    private void FinishStudy(string idu, bool atOnce)
    {
        var institute = Player.Building(idu, Institute.Type);
        if (atOnce)
            NewBill().PayAtOnce(institute.Long("end_time") - Now);
        institute["end_time"] = Math.Min(Now, institute.Long("end_time"));
        Institute.CatchUp();
    }

    private long StartStudy(bool atOnce)
    {
        var (idu, tech) = (Form.Id("build_idu"), Form.Id("tech_id"));
        Player.Building(idu, Institute.Type);
        var row = Institute.RowsOf(tech).Tree((Player.Data.Int("techView.tech." + tech) + 1).ToString());
        if (row == null || Institute.IsBusy(idu))
            throw new RefusalException("msg_impossible_upgrade");
        if (Player.FinishedLevel(idu) < row.Int("up_need_buildlv")
            || row["need_tech"].Amounts().Any(need => Player.Data.Int("techView.tech." + need.Id) < need.Amount))
            throw new RefusalException("msg_code_102");
        var seconds = BuffRule.ReduceAndRound(row.Long("need_time"), Player.FloatBuff("10_spd_technology"));
        var bill = NewBill().Add(row["need_res"]);
        if (atOnce)
            bill.PayAtOnce(seconds <= Player.FreeTime ? 0 : seconds);
        else
            bill.Pay();
        return Institute.StartResearch(idu, tech, atOnce ? 0 : seconds);
    }
}
