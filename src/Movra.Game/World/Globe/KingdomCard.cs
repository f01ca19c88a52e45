namespace Movra.Game;

/// <summary>Fills the card that is shown above a kingdom on the globe.</summary>
internal static class KingdomCard
{
    private static CrossWarController War => GlobalManager.main_actor!.Need<CrossWarController>();

    public static void Fill(SceneObject card, JsonTree row, bool isOwn, bool isHot)
    {
        var kingdomId = row.GetInt("kid");
        var conquerorId = row.GetInt("cKid");
        var isHoly = row.GetInt("is_empire") == 1;
        var name = row.GetString("name") == "" ? Localization.Get("Maincity_292") : UnionTexts.Escaped(row, "name");
        card.SetActive("SelfFlag", isOwn);
        card.SetActive("Hot", isHot);
        card.SetSpriteOrHide("nationalFlag", row.GetString("gCountryCode") is { Length: > 0 } code
            ? "flag_" + code : "");
        card.SetText("Number", (isOwn ? "[6CD14F]" : "[FFDF8E]") + $"K{kingdomId}");
        card.SetText("Kingdom", "#" + Localization.Format("teleport_function_1", $"{kingdomId} ")
            + (!isOwn ? "" : (War.IsJoinCrossWar(false) ? "[EF7865]" : "[6CD14F]") + Localization.Get("Maincity_294")));
        card.SetActive("Union", !isHoly && row.GetString("gFName") != "");
        card.SetText("Union",
            Localization.Format("teleport_function_38",
                Markup.Escape($"[{row.GetString("gSName")}]{row.GetString("gFName")}")));
        card.SetText("King", (isHoly ? Localization.NameValue(Localization.Get("holycity_2"), "")
            : conquerorId != 0 && conquerorId != kingdomId ? $"{Localization.Get("Maincity_295")}#{conquerorId} "
            : Localization.Get("Maincity_293")) + name);
        card.StartCountdown(
            "ProtectInfo", isHoly ? 0 : row.GetInt("proEndTime") - TimeMgr.instance.GetTimeStamp(),
            () => card.SetActive("ProtectInfo", false), "Maincity_296");
        card.SetActive("btn_goCross", false);
        if (!isHoly)
            ShowCrossingButton(card, kingdomId);
    }

    private static void ShowCrossingButton(SceneObject card, int kingdomId)
    {
        if (!War.isCrossWarTime() || War.GetPreKid() <= 0 || !War.GetCrossWarKingdomList().Contains(kingdomId)
            || kingdomId == GlobalManager.main_actor!.GetPropController().GetInt("lord.k"))
            return;
        if (kingdomId == War.GetPreKid())
            card.ShowActionButton("btn_goCross", "btn_chengse", Localization.Get("word_return"),
                War.RequestMoveOutCrossWarKingdom);
        else
            card.ShowActionButton("btn_goCross", "btn_lanse", Localization.Get("Maincity_13"),
                () => War.RequestMoveInCrossWarKingdom(kingdomId));
    }
}
