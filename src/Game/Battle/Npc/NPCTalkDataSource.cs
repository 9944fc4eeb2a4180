using Varrowmede.Data.Battle;

namespace Varrowmede.Battle.Npc;

/// <summary>A talk that no table row describes: its options are worked out when they are asked for.</summary>
public sealed class NPCTalkDataSource(
    NPCDialogContentType contentType,
    Func<int, NPCOptionReadable> optionGetter,
    Func<int, int[]> paramGetter,
    Func<int, string> infoGetter) : INPCDialogContentDataSource
{
    public NPCDialogContentType ContentType { get; set; } = contentType;

    public string Title { get; set; } = "";

    public string[] Npctalk { get; set; } = [];

    public string Picture { get; set; } = "";

    public int Id { get; set; }

    public NPCTypeReadable NPCTypeReadable { get; set; }

    public NPCOptionReadable GetOption(int index) => optionGetter(index);

    public int[] GetOptionParams(int index) => paramGetter(index);

    public string GetOptionInfo(int index) => infoGetter(index);
}
