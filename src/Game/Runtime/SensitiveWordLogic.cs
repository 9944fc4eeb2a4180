using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Runtime;

/// <summary>Finds in names and messages what nobody shall write where others read it.</summary>
public sealed class SensitiveWordLogic : KLogicBase
{
    protected override void registerEvents() => GetEventComp().Listen<GameEvents.SearchSensitiveWord>(
        wish => wish.callback(Wording.FindUnsaid(wish.content)));
}
