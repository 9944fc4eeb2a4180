using System.Collections;
using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>One step of the start-up.</summary>
public sealed record InitTask(string Name, Func<IEnumerator> Start)
{
    /// <summary>
    /// Runs tasks one after another. One that fails is reported and holds the queue until <see cref="Retry"/>.
    /// </summary>
    public sealed class Runner
    {
        private readonly Queue<InitTask> tasks = new();
        private float totalCount;

        /// <summary>Hears the share of finished tasks after each.</summary>
        public Action<float>? onProgresEvent { get; set; }

        public Action? onFinishEvent { get; set; }

        /// <summary>Hears the name of a task that failed.</summary>
        public Action<string>? onFailEvent { get; set; }

        /// <summary>Name of the running task; empty before and after the run.</summary>
        public string currentTask { get; private set; } = "";

        public bool loading { get; private set; }

        /// <summary>Whether the running task failed and waits for <see cref="Retry"/>.</summary>
        public bool HasFailed { get; private set; }

        /// <summary>Lets the running task finish but no other start.</summary>
        public bool Pause { get; set; }

        /// <summary>Queues an action. Without a label its class and method name it.</summary>
        public void Add(Action action, string? label = null) => Add(label, action, () => Do(action));

        /// <summary>Queues a routine, which the next task waits for.</summary>
        public void AddFunc(Func<IEnumerator> routine, string? label = null) => Add(label, routine, () => Do(routine));

        public void RunWith(Component owner)
        {
            loading = true;
            owner.StartRoutine(Run(owner));
        }

        /// <summary>Runs the failed task again.</summary>
        public void Retry() => HasFailed = false;

        private static IEnumerator Do(Action action)
        {
            action();
            yield break;
        }

        private static IEnumerator Do(Func<IEnumerator> routine)
        {
            yield return routine();
        }

        private void Add(string? label, Delegate work, Func<IEnumerator> start)
        {
            var name = string.IsNullOrEmpty(label) ? $"{work.Method.DeclaringType?.Name} {work.Method.Name}" : label;
            tasks.Enqueue(new InitTask(name, start));
            totalCount = tasks.Count;
        }

        private IEnumerator Run(Component owner)
        {
            while (tasks.Count > 0)
            {
                while (Pause || HasFailed)
                    yield return null;

                var task = tasks.Peek();
                currentTask = task.Name;
                owner.Host.Log.Info("start-up", task.Name);
                var work = owner.StartRoutine(task.Start());
                yield return work;
                if (work?.Error != null)
                {
                    HasFailed = true;
                    owner.Host.Log.Error("start-up", $"{task.Name} failed.");
                    onFailEvent?.Invoke(task.Name);
                    continue;
                }

                tasks.Dequeue();
                onProgresEvent?.Invoke(1 - tasks.Count / totalCount);
            }

            onFinishEvent?.Invoke();
            loading = false;
            currentTask = "";
        }
    }
}
